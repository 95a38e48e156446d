# Read by ctest: each of its tests is a few suites of the program `program`, and has their names. A process for every suite
# would take longer to start than to run. One that has not been built has none.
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
  # The leak check guesses where a library keeps the data of a thread, and crashes where it guesses wrongly. Where the
  # processor draws, one thread for each program is enough, as several run side by side.
  set_tests_properties("${name}" PROPERTIES TIMEOUT 300 WORKING_DIRECTORY ${folder}
                       ENVIRONMENT "ASAN_OPTIONS=intercept_tls_get_addr=0;LP_NUM_THREADS=1")
endforeach()
