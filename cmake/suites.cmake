# Read by ctest: one test for each suite of the program `program`. A process for every single test would take longer to
# start than to run. One that has not been built has none.
if(NOT EXISTS ${program})
  return()
endif()
execute_process(COMMAND ${program} --gtest_list_tests OUTPUT_VARIABLE listed COMMAND_ERROR_IS_FATAL ANY)
string(REGEX MATCHALL "(^|\n)[^ \n]+\\." suites "${listed}")
foreach(suite ${suites})
  string(STRIP ${suite} suite)
  string(REGEX REPLACE "\\.$" "" name ${suite})
  add_test(${name} ${program} --gtest_filter=${suite}* --gtest_brief=1)
  # The leak check guesses where a library keeps the data of a thread, and crashes where it guesses wrongly.
  set_tests_properties(${name} PROPERTIES TIMEOUT 300 WORKING_DIRECTORY ${folder}
                       ENVIRONMENT ASAN_OPTIONS=intercept_tls_get_addr=0)
endforeach()
