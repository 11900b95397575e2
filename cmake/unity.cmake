# With FOLIOPORT_UNITY the sources of a target are compiled as a few large units, so that their headers are read only
# once: one unit for the target's own folder, and one for each folder directly in it, with all that lies below.
# Sources from elsewhere, generated ones among them, stay units of their own.
option(FOLIOPORT_UNITY "Compile the sources of a folder as one unit" ON)

function(folioport_group_sources target)
    get_target_property(folder ${target} SOURCE_DIR)
    get_target_property(sources ${target} SOURCES)
    foreach(source ${sources})
        cmake_path(ABSOLUTE_PATH source BASE_DIRECTORY ${folder})
        cmake_path(IS_PREFIX folder ${source} NORMALIZE isOwn)
        if(isOwn)
            cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${folder} OUTPUT_VARIABLE relative)
            set(group ${target})
            if(relative MATCHES "^([^/]+)/")
                set(group ${CMAKE_MATCH_1})
            endif()
            set_source_files_properties(${source} TARGET_DIRECTORY ${target} PROPERTIES UNITY_GROUP ${group})
        endif()
    endforeach()
    set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
endfunction()

function(folioport_group_targets folder)
    get_directory_property(targets DIRECTORY ${folder} BUILDSYSTEM_TARGETS)
    foreach(target ${targets})
        get_target_property(type ${target} TYPE)
        if(NOT type MATCHES "UTILITY|INTERFACE_LIBRARY")
            folioport_group_sources(${target})
        endif()
    endforeach()
    get_directory_property(subfolders DIRECTORY ${folder} SUBDIRECTORIES)
    foreach(subfolder ${subfolders})
        folioport_group_targets(${subfolder})
    endforeach()
endfunction()

if(FOLIOPORT_UNITY)
    # In a unit of several sources the compiler takes each for a header, and warns of its private base classes.
    add_compile_options(-Wno-subobject-linkage)
    # Runs when every target is known.
    cmake_language(DEFER CALL folioport_group_targets ${CMAKE_SOURCE_DIR})
endif()
