enable_testing()

# Tests of the client have a precompiled header of their own and are compiled without optimisation. The code
# under test is still optimised.
set(test_options -O0)
file(GLOB support_sources CONFIGURE_DEPENDS tests/support/*.cpp)
add_library(test_support OBJECT ${support_sources})
target_include_directories(test_support PUBLIC ${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/tests ${CMAKE_SOURCE_DIR}/src ${record_classes})
target_link_libraries(test_support PUBLIC GTest::gtest)
target_compile_options(test_support PRIVATE ${test_options})
target_precompile_headers(test_support PRIVATE <tests/support/pch.h>)

set(surroundings "SDL_VIDEODRIVER=offscreen;SDL_AUDIODRIVER=dummy;ASAN_OPTIONS=detect_leaks=1:malloc_context_size=10:quarantine_size_mb=32:allocator_release_to_os_interval_ms=-1;LSAN_OPTIONS=suppressions=\"${CMAKE_SOURCE_DIR}/tests/support/leaks.txt\":print_suppressions=0")

# tests/<folder> becomes the program test_<folder>. It runs as one CTest test, or as several if it is divided
# into shards.
function(tests folder shards)
    set(name test_${folder})
    if(ARGN MATCHES "client|models")
        set(program_headers test_support)
    endif()
    program(${name} tests/${folder}/*.cpp ${ARGN} GTest::gtest GTest::gtest_main)
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/tests)
    if(ARGN MATCHES "engine|client|models")
        target_sources(${name} PRIVATE tests/ended.cpp)
        target_link_libraries(${name} PRIVATE PkgConfig::SDL)
    endif()
    if(program_headers STREQUAL test_support)
        target_compile_options(${name} PRIVATE ${test_options})
        if(NOT ARGN MATCHES "test_support")
            target_sources(${name} PRIVATE tests/support/quiet.cpp)
        endif()
    endif()
    if(NOT GAME_SANITIZE)
        set_target_properties(${name} PROPERTIES EXCLUDE_FROM_ALL ON)  # only built when requested by name
    endif()
    add_dependencies(${name} resources)
    math(EXPR last "${shards} - 1")
    foreach(shard RANGE ${last})
        add_test(NAME ${folder}.${shard} COMMAND ${name} --gtest_brief=1)
        set_tests_properties(${folder}.${shard} PROPERTIES TIMEOUT 1800 ENVIRONMENT
            "GTEST_TOTAL_SHARDS=${shards};GTEST_SHARD_INDEX=${shard};${surroundings}")
    endforeach()
endfunction()

# Runs some of the tests again with another environment variable.
function(tests_again name folder filter variable)
    add_test(NAME ${folder}.${name} COMMAND test_${folder} --gtest_brief=1 --gtest_filter=${filter})
    set_tests_properties(${folder}.${name} PROPERTIES TIMEOUT 1800 ENVIRONMENT "${variable};${surroundings}")
endfunction()

# Runs some of the tests again with a variant of the game server's behaviour (docs/server.md).
function(tests_with_quirks quirks folder filter)
    tests_again(${quirks} ${folder} ${filter} QUIRKS=${quirks})
endfunction()

# The slowest tests come first, so that they start first.
tests(views 4 client devserver_parts test_support)
tests(devserver 10 client devserver_parts)
file(GLOB pace CONFIGURE_DEPENDS bench/pace/*.cpp)  # simulates a player's first weeks
target_sources(test_devserver PRIVATE ${pace})
tests(warmap 10 client devserver_parts test_support)
# These tests play for days. So they run in almost as many processes as there are tests.
tests(firstdays 21 client devserver_parts test_support)
target_sources(test_firstdays PRIVATE tools/deviations.cpp)
tests_with_quirks(all firstdays FirstDays.GuidesLeadThroughTheTutorialToTheSeason)
tests(activity 1 client devserver_parts test_support)
tests(modes 1 client devserver_parts test_support)
tests(worldmap 4 client devserver_parts test_support)
tests(starts 3 client devserver_parts test_support)  # start whole programs
tests(tables 3 rules)
tests(teams 1 client devserver_parts test_support)
tests_with_quirks(all teams *)
tests(warcountry 5 client devserver_parts test_support)
tests_with_quirks(all warcountry WholeSeason.CanBePlayedThrough:WholeSeason.CanBeLeftEarly)
tests(editor 1 client devserver_parts test_support)
# Tests the game with tables, texts and layouts as other teams deliver them.
tests(designer 2 client devserver_parts test_support)
tests(engine 2 engine webserver)
# Without a graphics card the engine draws in a way of its own (DrawsInSoftware). With this driver it draws as
# on players' devices.
tests_again(card engine * GALLIUM_DRIVER=softpipe)
tests(native 1 native)
tests(simulator 1 client devserver_parts test_support)
tests(guide 1 client devserver_parts test_support)
tests(alliance 1 client devserver_parts test_support)
tests_with_quirks(all alliance AllianceScenes.APlayerFoundsAnAlliance:AllianceScenes.JoiningFollowsTheAlliancesRules:AllianceScenes.AMemberLeaves)
tests_with_quirks(later alliance *)
tests(hands 1 client devserver_parts test_support PkgConfig::SDL)
target_sources(test_hands PRIVATE tests/channel/channel.cpp)  # a simulated phone's channel, which has a store
tests(war 1 client devserver_parts test_support)
tests_with_quirks(all war WarCities.ACastellanIsChallenged)
tests_with_quirks(later war *)
tests(update 1 client devserver_parts test_support)
tests_with_quirks(later views HomeCity.*:QuickFinger.*)
tests_with_quirks(all warmap HeldCity.HoldingACityGivesTheRewardsOfItsResult)
tests_with_quirks(later activity NewWorld.*)
tests_with_quirks(later worldmap Exploration.*)
tests(combatview 1 client devserver_parts test_support)
tests(models 2 client devserver_parts)
tests(channel 1 client devserver_parts test_support)
tests(social 1 client devserver_parts test_support)
tests(warbattles 1 client devserver_parts test_support)
tests_with_quirks(single warbattles BattleLinesTest.*)
tests_with_quirks(later warbattles *)
tests(mail 1 client devserver_parts test_support)
tests(forge 1 client devserver_parts test_support)
tests(hero 1 client devserver_parts test_support)
tests_with_quirks(all hero *)
tests(tavern 1 client devserver_parts test_support)
tests(task 1 client devserver_parts test_support)
tests(controls 1 models)
tests(battle 2 battle)
tests(barrack 1 client devserver_parts test_support)
tests_with_quirks(all barrack *)
tests(bag 1 client devserver_parts test_support)
tests(academy 1 client devserver_parts test_support)
tests(script 1 script PkgConfig::LUAJIT)
tests(packages 1 models)
tests(base 1 base)
# A folder without such a line would be ignored.
file(GLOB test_sources RELATIVE ${CMAKE_SOURCE_DIR}/tests CONFIGURE_DEPENDS tests/*/*_test.cpp)
foreach(source ${test_sources})
    get_filename_component(folder ${source} DIRECTORY)
    if(NOT TARGET test_${folder})
        message(FATAL_ERROR "cmake/tests.cmake has no line for the tests in tests/${folder}")
    endif()
endforeach()
# Tries the examples in the documentation.
add_test(NAME docs COMMAND tools/check-docs WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
# A callback that may outlive its view must not compile.
if(CMAKE_CXX_COMPILER_ID STREQUAL Clang)
    add_test(NAME forgotten COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 -fsyntax-only -I${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR}/tests/forgotten.cpp)
    set_tests_properties(forgotten PROPERTIES PASS_REGULAR_EXPRESSION "may outlive a node")
    # Nor must wrong columns of records and wrong values of requests.
    add_test(NAME wrongcolumns COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 -fsyntax-only -I${CMAKE_SOURCE_DIR} -I${CMAKE_SOURCE_DIR}/src -I${record_classes}
             -Xclang -verify -Xclang -verify-ignore-unexpected=note ${CMAKE_SOURCE_DIR}/tests/wrongcolumns.cpp)
endif()
# Runs the program with a server in another language, which was written from docs/protocol.md.
add_test(NAME otherserver COMMAND python3 ${CMAKE_SOURCE_DIR}/tests/otherserver/server.py $<TARGET_FILE:game> ${GAME_RES_BUILT})

file(GLOB benches CONFIGURE_DEPENDS bench/*.cpp)
if(GAME_SANITIZE)
    add_library(benches OBJECT ${benches})  # only makes sure that they compile
    target_link_libraries(benches PRIVATE client devserver_parts viewexamples PkgConfig::LUAJIT benchmark::benchmark)
    target_include_directories(benches PRIVATE ${CMAKE_SOURCE_DIR})
    target_compile_options(benches PRIVATE ${test_options})
    target_precompile_headers(benches REUSE_FROM test_support)
else()
    foreach(bench ${benches})
        get_filename_component(name ${bench} NAME_WE)
        set(parts client PkgConfig::SDL)
        set(ended tests/ended.cpp)
        if(name MATCHES "^(pace|formations)$")
            set(parts rules)  # these need no display
            set(ended)
        endif()
        program(bench_${name} "bench/${name}.cpp;bench/${name}/*.cpp;${ended}" ${parts} devserver_parts PkgConfig::LUAJIT benchmark::benchmark
                benchmark::benchmark_main)
        target_include_directories(bench_${name} PRIVATE ${CMAKE_SOURCE_DIR})
        add_dependencies(bench_${name} resources)
    endforeach()
    target_link_libraries(bench_figures PRIVATE viewexamples)
endif()
