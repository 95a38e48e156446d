# Read by ctest: adds tests that run a few suites of `program` each, and are named after them. A process for every suite
# would take longer to start than to run. A program that has not been built has no tests.
if(NOT EXISTS ${program})
  return()
endif()
execute_process(COMMAND ${program} --gtest_list_tests OUTPUT_VARIABLE listed COMMAND_ERROR_IS_FATAL ANY)
string(REGEX MATCHALL "(^|\n)[^ \n]+\\." suites "${listed}")
string(REGEX REPLACE "[\n.]" "" suites "${suites}")
list(LENGTH suites count)
set(together 8)
math(EXPR last "${count} - 1")
foreach(first RANGE 0 ${last} ${together})
  list(SUBLIST suites ${first} ${together} some)
  list(JOIN some " " name)
  list(JOIN some ".*:" filter)
  add_test("${name}" ${program} --gtest_filter=${filter}.* --gtest_brief=1)
  # The leak check guesses where a library keeps its thread-local data, and crashes if the guess is wrong. With software
  # rendering, one thread for each program is enough, as several run at the same time.
  set_tests_properties("${name}" PROPERTIES TIMEOUT 900 WORKING_DIRECTORY ${folder}
                       ENVIRONMENT "ASAN_OPTIONS=intercept_tls_get_addr=0;LP_NUM_THREADS=1")
endforeach()
