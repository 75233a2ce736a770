# ctest reads this for each test program and lists its suites, of GTEST_FILTER's tests only. A suite runs in one
# process: the first test loads tables and pictures for the others.
set(program "@CMAKE_CURRENT_BINARY_DIR@/@program@")
if(NOT EXISTS ${program})
    return()
endif()
string(REGEX REPLACE ".*/|_tests$" "" folder ${program})
execute_process(COMMAND ${program} --gtest_list_tests OUTPUT_VARIABLE list COMMAND_ERROR_IS_FATAL ANY)
string(REGEX REPLACE " *#[^\n]*" "" list "${list}")  # values of parameters
string(REGEX MATCHALL "[^ \n]+\\.\n(  [^\n]+\n)+" suites "${list}")
foreach(suite IN LISTS suites)
    string(REGEX MATCH "^[^\n]+\\." name "${suite}")
    string(REPLACE "\n  " ":${name}" tests "${suite}")
    string(STRIP "${tests}" tests)
    string(REGEX REPLACE "\\.$" "" name "${folder}.${name}")
    add_test(${name} ${program} --gtest_filter=${tests})
    set_tests_properties(${name} PROPERTIES WORKING_DIRECTORY "@CMAKE_SOURCE_DIR@" TIMEOUT @patience@)
endforeach()
