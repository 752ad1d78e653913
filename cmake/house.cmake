# How this project is put together: folder() makes a library of a folder, program() an executable.

# What every target shares: language, warnings, include root, sanitizers.
add_library(house INTERFACE)
target_include_directories(house INTERFACE ${PROJECT_SOURCE_DIR})
target_link_libraries(house INTERFACE Qt6::Widgets)
target_compile_definitions(house INTERFACE QT_NO_KEYWORDS QT_NO_CAST_TO_ASCII QT_NO_FOREACH)
target_compile_options(house INTERFACE -Wall -Wextra -Wpedantic -Wshadow -Wnon-virtual-dtor -Woverloaded-virtual -Werror)
if(SANITIZE)
    target_compile_options(house INTERFACE -fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer)
    target_link_options(house INTERFACE -fsanitize=address,undefined)
endif()

# Where ccache is installed, several build folders share what one of them has compiled.
find_program(CCACHE ccache)
if(CCACHE AND CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
        CCACHE_BASEDIR=${CMAKE_BINARY_DIR} CCACHE_NOHASHDIR=1
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
    target_compile_options(house INTERFACE -fpch-preprocess)
endif()

# One precompiled header of the standard library and Qt, made once and used by all.
file(WRITE ${CMAKE_BINARY_DIR}/precompiled.cpp "")
add_library(precompiled OBJECT ${CMAKE_BINARY_DIR}/precompiled.cpp)
target_link_libraries(precompiled PRIVATE house)
target_precompile_headers(precompiled PRIVATE ${PROJECT_SOURCE_DIR}/cmake/precompiled.h)

set(FOLDER_NEEDS_FILE ${CMAKE_BINARY_DIR}/folder_needs.txt)
file(WRITE ${FOLDER_NEEDS_FILE} "")

function(target_of folder result)
    string(REPLACE "/" "_" name ${folder})
    set(${result} ${name} PARENT_SCOPE)
endfunction()

# folder(library/data NEEDS library/base): a static library of all sources in that folder and in those of
# its subfolders that have no line of their own. A folder without sources yet is only a name that passes
# its needs on.
function(folder path)
    cmake_parse_arguments(ARG "" "" "NEEDS" ${ARGN})
    target_of(${path} name)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/${path}/*.cpp)
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
    if(path STREQUAL "library/editors")
        list(FILTER sources EXCLUDE REGEX "/library/editors/set/")
    endif()
    file(GLOB resources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/${path}/resources/*.qrc)
    if(resources)
        qt_add_resources(sources ${resources})
    endif()
    if(sources)
        add_library(${name} STATIC ${sources})
        target_precompile_headers(${name} REUSE_FROM precompiled)
        set(scope PUBLIC)
    else()
        add_library(${name} INTERFACE)
        set(scope INTERFACE)
    endif()
    target_link_libraries(${name} ${scope} house)
    foreach(need ${ARG_NEEDS})
        target_of(${need} needed)
        target_link_libraries(${name} ${scope} ${needed})
    endforeach()
    list(JOIN ARG_NEEDS " " needs)
    file(APPEND ${FOLDER_NEEDS_FILE} "${path}: ${needs}\n")
endfunction()

# program(kwv FROM app/main.cpp NEEDS app): an executable.
function(program name)
    cmake_parse_arguments(ARG "" "" "FROM;NEEDS" ${ARGN})
    list(TRANSFORM ARG_FROM PREPEND ${PROJECT_SOURCE_DIR}/)
    add_executable(${name} ${ARG_FROM})
    target_precompile_headers(${name} REUSE_FROM precompiled)
    target_link_libraries(${name} PRIVATE house)
    foreach(need ${ARG_NEEDS})
        target_of(${need} needed)
        target_link_libraries(${name} PRIVATE ${needed})
    endforeach()
endfunction()
