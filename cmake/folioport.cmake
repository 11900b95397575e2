# Every source file below the calling folder.
function(folioport_sources result)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
    set(${result} ${sources} PARENT_SCOPE)
endfunction()

# folioport_component(NAME CLASSES CFirst ... [LIBRARIES ...] [OUTPUT FOLDER])
#
# Builds the component library NAME from the sources of the calling folder, which has one header named after each class.
# The library exports one function that makes an object by class name; the list NAME.classes beside it tells create()
# which classes it has. Tests link NAME_core, the same code as a static library.
function(folioport_component name)
    cmake_parse_arguments(PARSE_ARGV 1 component "" "OUTPUT" "CLASSES;LIBRARIES")
    folioport_sources(sources)
    add_library(${name}_core STATIC ${sources})
    target_link_libraries(${name}_core PUBLIC common ${component_LIBRARIES})

    set(includes "")
    set(cases "")
    foreach(class ${component_CLASSES})
        file(GLOB_RECURSE header RELATIVE ${CMAKE_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR}/${class}.h)
        string(APPEND includes "#include \"${header}\"\n")
        string(APPEND cases "    if (className == \"${class}\") return new folioport::${class};\n")
    endforeach()
    file(CONFIGURE OUTPUT ${name}_exports.cpp @ONLY CONTENT [[
#include <string_view>

#include "platform/object/IUnknown.h"
@includes@
extern "C" folioport::IUnknown* folioportCreateObject(std::string_view className) {
@cases@    return nullptr;
}
]])
    add_library(${name} MODULE ${CMAKE_CURRENT_BINARY_DIR}/${name}_exports.cpp)
    target_link_libraries(${name} PRIVATE ${name}_core)
    # It exports only that function, so nothing of its own needs a look-up when it is loaded.
    target_link_options(${name} PRIVATE LINKER:--exclude-libs,ALL)
    if(NOT component_OUTPUT)
        set(component_OUTPUT ${CMAKE_BINARY_DIR}/components)
        set_property(GLOBAL APPEND PROPERTY folioport_components ${name})
    endif()
    set_target_properties(${name} PROPERTIES PREFIX "" LIBRARY_OUTPUT_DIRECTORY ${component_OUTPUT})
    list(JOIN component_CLASSES "\n" classes)
    file(GENERATE OUTPUT ${component_OUTPUT}/${name}.classes CONTENT "${classes}\n")
endfunction()

# folioport_test(NAME [WINDOW] [LIBRARIES ...] [NEEDS TARGET ...] [LABEL threads] [TIMEOUT SECONDS])
#
# Builds the test program NAME from the sources of the calling folder and registers each of its tests. NEEDS names
# component libraries that the tests load at run time. Programs with LABEL threads run under the thread sanitizer too.
# Tests with WINDOW have a QApplication, which needs no screen. A test that takes over 300 seconds counts as hanging.
function(folioport_test name)
    cmake_parse_arguments(PARSE_ARGV 1 test "WINDOW" "LABEL;TIMEOUT" "LIBRARIES;NEEDS")
    if(NOT test_TIMEOUT)
        set(test_TIMEOUT 300)
    endif()
    folioport_sources(sources)
    add_executable(${name} ${sources})
    set(main GTest::gtest_main)
    if(test_WINDOW)
        set(main window_test_main)
    endif()
    target_link_libraries(${name} PRIVATE ${test_LIBRARIES} platform ${main})
    target_compile_definitions(${name} PRIVATE SOURCE_DIRECTORY="${CMAKE_SOURCE_DIR}")
    # Tests are compiled more often than they run; what they test keeps both.
    target_compile_options(${name} PRIVATE -O0 -fno-sanitize=undefined)
    # The first two are loaded by the libraries of `graphics`, on which they depend in turn.
    add_dependencies(${name} rarepictures shaping ${test_NEEDS})
    if(test_LABEL)  # the target threads_tests builds all that have it
        if(NOT TARGET ${test_LABEL}_tests)
            add_custom_target(${test_LABEL}_tests)
        endif()
        add_dependencies(${test_LABEL}_tests ${name})
    endif()
    gtest_discover_tests(${name} TEST_PREFIX "${name}." DISCOVERY_MODE PRE_TEST
        PROPERTIES TIMEOUT ${test_TIMEOUT} LABELS "${test_LABEL}")
endfunction()

# folioport_embed(TARGET FOLDER)
#
# Puts the files of FOLDER into TARGET: the header "embedded/FOLDER.h" gives them as the table FOLDERFiles of path and
# content.
function(folioport_embed target folder)
    file(GLOB_RECURSE files CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR}/${folder}
        ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/*)
    set(output ${CMAKE_CURRENT_BINARY_DIR}/embedded/${folder}.h)
    list(TRANSFORM files PREPEND ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/ OUTPUT_VARIABLE inputs)
    add_custom_command(OUTPUT ${output}
        COMMAND ${CMAKE_COMMAND} -DFOLDER=${CMAKE_CURRENT_SOURCE_DIR}/${folder} -DNAME=${folder}Files -DOUTPUT=${output}
            -P ${CMAKE_SOURCE_DIR}/cmake/embed.cmake
        DEPENDS ${inputs} ${CMAKE_SOURCE_DIR}/cmake/embed.cmake VERBATIM)
    target_sources(${target} PRIVATE ${output})
    target_include_directories(${target} PRIVATE ${CMAKE_CURRENT_BINARY_DIR})
endfunction()

# folioport_tables(TARGET KIND FILE [FOLDER ...])
#
# Lets makeTables.py write the tables of one KIND into FILE, which the sources of TARGET include.
function(folioport_tables target kind file)
    set(script ${CMAKE_SOURCE_DIR}/cmake/makeTables.py)
    add_custom_command(OUTPUT ${file} COMMAND python3 ${script} ${kind} ${file} ${ARGN} DEPENDS ${script} VERBATIM)
    target_sources(${target} PRIVATE ${CMAKE_CURRENT_BINARY_DIR}/${file})
    target_include_directories(${target} PRIVATE ${CMAKE_CURRENT_BINARY_DIR})
endfunction()
