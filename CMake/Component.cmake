# add_component(NAME
#     USES folders...         the folders whose headers this one may include, or ALL_BELOW: all added before it.
#                             Components of Segmentation/ may always include Platform/ and Toolset/.
#     SOURCES files...        one a line, sorted
#     TESTS files...          make the program NAMETest, run by ctest
#     BENCHMARKS files...     make the program NAMEBenchmark, run by hand
#     LIBRARIES targets...)   from outside the project
#
# A component is a folder. Its objects go into the shared library that LIBRARY names (set by the folder above) as an object
# library: from a static one the linker would silently drop what only registers itself while loading.
# Folders are added from the lowest up, so that each can use those before it.

# add_precompiled(NAME headers...): compiled once, with an empty source, they serve all components of the folders that set
# PRECOMPILED to NAME; for their tests there is NAMEForTests. Headers in <>, as a checkout's path would defeat the cache.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/Empty.cpp CONTENT "")
function(add_precompiled name)
    add_library(${name} OBJECT ${CMAKE_BINARY_DIR}/Empty.cpp)
    target_precompile_headers(${name} PRIVATE ${ARGN})
    add_library(${name}ForTests OBJECT ${CMAKE_BINARY_DIR}/Empty.cpp)
    target_link_libraries(${name}ForTests PRIVATE GTest::gtest)
    target_precompile_headers(${name}ForTests PRIVATE ${ARGN} <gtest/gtest.h>)
endfunction()
set(standardHeaders <algorithm> <array> <atomic> <bitset> <cmath> <cstdint> <filesystem> <functional> <list> <map>
    <memory> <memory_resource> <mutex> <optional> <string> <unordered_map> <utility> <vector>)
add_precompiled(Precompiled ${standardHeaders})
set(PRECOMPILED Precompiled)

function(add_component name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "USES;SOURCES;TESTS;BENCHMARKS;LIBRARIES")
    file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
    string(REPLACE "Segmentation/Src/" "" folder ${folder})

    get_property(below GLOBAL PROPERTY componentFolders)
    if(arg_USES STREQUAL "ALL_BELOW")
        set(arg_USES ${below})
    elseif(LIBRARY STREQUAL Segmentation)
        set(ground ${below})
        list(FILTER ground INCLUDE REGEX "^(Platform|Toolset)/")
        list(APPEND arg_USES ${ground})
    endif()
    foreach(used ${arg_USES})
        if(NOT used IN_LIST below)
            message(FATAL_ERROR "${folder} may not use ${used}: only folders added before it can be used.")
        endif()
    endforeach()
    set_property(GLOBAL APPEND PROPERTY componentFolders ${folder})

    # The build stops here at an #include that the row of USES doesn't allow.
    file(GLOB_RECURSE files CONFIGURE_DEPENDS *.h *.cpp)
    set(checked ${CMAKE_BINARY_DIR}/IncludesOf${name})
    add_custom_command(OUTPUT ${checked}
        COMMAND ${CMAKE_COMMAND} "-DFOLDER=${folder}" "-DUSES=${arg_USES}" "-DFILES=${files}"
            -P ${CMAKE_SOURCE_DIR}/CMake/CheckIncludes.cmake
        COMMAND ${CMAKE_COMMAND} -E touch ${checked}
        DEPENDS ${files} ${CMAKE_SOURCE_DIR}/CMake/CheckIncludes.cmake
        COMMENT "Checking the includes of ${folder}" VERBATIM)
    add_custom_target(IncludesOf${name} DEPENDS ${checked})

    if(arg_SOURCES)
        add_library(${name} OBJECT ${arg_SOURCES})
        target_precompile_headers(${name} REUSE_FROM ${PRECOMPILED})
        target_link_libraries(${name} PRIVATE ${arg_LIBRARIES})
        add_dependencies(${name} IncludesOf${name})
        target_link_libraries(${LIBRARY} PRIVATE ${name} ${arg_LIBRARIES})
    else()
        add_dependencies(${LIBRARY} IncludesOf${name})
    endif()
    if(arg_TESTS)
        add_component_program(${name}Test GTest::gtest_main "${arg_TESTS}" "${arg_LIBRARIES}")
        target_precompile_headers(${name}Test REUSE_FROM ${PRECOMPILED}ForTests)
        add_test(NAME ${name} COMMAND ${name}Test)
    endif()
    if(arg_BENCHMARKS)
        add_component_program(${name}Benchmark benchmark::benchmark_main "${arg_BENCHMARKS}" "${arg_LIBRARIES}")
    endif()
endfunction()

function(add_component_program program main sources libraries)
    add_executable(${program} ${sources})
    target_link_options(${program} PRIVATE -Wl,--no-as-needed)  # the library may only be asked by class names
    target_link_libraries(${program} PRIVATE ${LIBRARY} TestPages ${main} ${libraries})
endfunction()
