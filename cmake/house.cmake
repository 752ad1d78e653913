# How this project is put together: folder() makes a library of a folder, program() an executable.

# An older compiler would stop in the middle, with messages that say nothing of its age.
set(OLDEST_GNU 12)
set(OLDEST_Clang 17)
if(CMAKE_CXX_COMPILER_VERSION VERSION_LESS "${OLDEST_${CMAKE_CXX_COMPILER_ID}}")
    message(FATAL_ERROR "This needs GCC ${OLDEST_GNU} or clang ${OLDEST_Clang} at least, "
        "not ${CMAKE_CXX_COMPILER_ID} ${CMAKE_CXX_COMPILER_VERSION}")
endif()

# Inside another project our targets keep out of the way of its names, and our warnings never stop its build. What Qt
# has it generate for its own sources, ours don't need. Nor does it join them: we do that ourselves, further down.
if(NOT PROJECT_IS_TOP_LEVEL)
    set(PREFIX kwv_)
    set(CMAKE_COMPILE_WARNING_AS_ERROR OFF)
    set(CMAKE_AUTOMOC OFF)
    set(CMAKE_AUTOUIC OFF)
    set(CMAKE_UNITY_BUILD OFF)
else()
    set(PREFIX "")
endif()

# What whoever includes our headers needs, and no more.
add_library(${PREFIX}usage INTERFACE)
target_include_directories(${PREFIX}usage INTERFACE ${PROJECT_SOURCE_DIR})
target_compile_features(${PREFIX}usage INTERFACE cxx_std_20)
target_link_libraries(${PREFIX}usage INTERFACE Qt6::Widgets)
# Qt keeps what the library has asked of it to the end of the program. So a plugin that holds the library stays in memory
# when its host unloads it, as Qt's own plugins do.
target_link_options(${PREFIX}usage INTERFACE
    $<$<IN_LIST:$<TARGET_PROPERTY:TYPE>,MODULE_LIBRARY$<SEMICOLON>SHARED_LIBRARY>:LINKER:-z,nodelete>)
if(SANITIZE)
    # lld links in a third of the time. A program with a fixed place in memory starts sooner, and tests start often.
    target_link_options(${PREFIX}usage INTERFACE -fsanitize=address,undefined -fuse-ld=lld
        $<$<STREQUAL:$<TARGET_PROPERTY:TYPE>,EXECUTABLE>:-no-pie>)
endif()

# How we compile our own sources. None of it is passed on.
set(HOUSE ${PREFIX}house)
add_library(${HOUSE} INTERFACE)
target_link_libraries(${HOUSE} INTERFACE ${PREFIX}usage)
target_compile_definitions(${HOUSE} INTERFACE QT_NO_KEYWORDS QT_NO_CAST_TO_ASCII QT_NO_FOREACH)
target_compile_options(${HOUSE} INTERFACE -Wall -Wextra -Wpedantic -Wnon-virtual-dtor -Woverloaded-virtual)
if(NOT JOINED)
    target_compile_options(${HOUSE} INTERFACE -Wshadow)  # joined, it would warn of names in the file before
endif()
if(SANITIZE)
    # This is a developer's build, so it also stops at a warning. Whoever only wants the program gets one.
    target_compile_options(${HOUSE} INTERFACE -Werror
        -fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer)
endif()

if(FUZZ)
    target_compile_options(${HOUSE} INTERFACE -fsanitize=fuzzer-no-link)
endif()
if(CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
    target_compile_options(${HOUSE} INTERFACE -Wno-deprecated-declarations)  # GCC's own std::stable_sort warns
else()
    # g++ 12 forgets which of a std::variant's values is there, and warns of the others.
    target_compile_options(${HOUSE} INTERFACE -Wno-maybe-uninitialized)
    # An older Qt, too, warns of what 6.8 calls deprecated.
    target_compile_definitions(${HOUSE} INTERFACE QT_DEPRECATED_WARNINGS_SINCE=0x060800)
endif()

# Where ccache is installed, several build folders and clones share what one of them has compiled.
find_program(CCACHE ccache)
if(CCACHE AND PROJECT_IS_TOP_LEVEL AND NOT CMAKE_CXX_COMPILER_LAUNCHER)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
        CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros)
    if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
        target_compile_options(${HOUSE} INTERFACE -fpch-preprocess)
    else()
        list(APPEND CMAKE_CXX_COMPILER_LAUNCHER CCACHE_PCH_EXTSUM=1)
        target_compile_options(${HOUSE} INTERFACE "SHELL:-Xclang -fno-pch-timestamp")
        set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -include-pch <PCH_FILE>)  # CMake's own options hide paths from ccache
    endif()
    list(APPEND CMAKE_CXX_COMPILER_LAUNCHER ${PROJECT_SOURCE_DIR}/cmake/through_ccache)
endif()

# Reading headers is most of what the compiler does. So a target begins with one of cmake/precompiled/, each of which is
# compiled once for all that use it: precompile(library_grid tables). Tests get it together with their framework.
file(WRITE ${PROJECT_BINARY_DIR}/precompiled.cpp "")
function(precompile target header)
    cmake_parse_arguments(ARG "FOR_TESTS" "" "" ${ARGN})
    if(NOT header)
        set(header qt)
    endif()
    set(maker ${PREFIX}precompiled_${header})
    set(headers <cmake/precompiled/${header}.h>)
    set(flags ${HOUSE})
    if(ARG_FOR_TESTS)
        string(APPEND maker _tests)
        list(APPEND headers <gtest/gtest.h> <gmock/gmock.h>)
        list(APPEND flags GTest::gtest GTest::gmock)
    endif()
    if(NOT TARGET ${maker})
        add_library(${maker} OBJECT EXCLUDE_FROM_ALL ${PROJECT_BINARY_DIR}/precompiled.cpp)
        target_link_libraries(${maker} PRIVATE ${flags})
        target_precompile_headers(${maker} PRIVATE ${headers})
    endif()
    target_precompile_headers(${target} REUSE_FROM ${maker})
    if(CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
        # For clangd, which reads no precompiled headers.
        target_compile_options(${target} PRIVATE "SHELL:-Xclang -include -Xclang cmake/precompiled/${header}.h")
    endif()
endfunction()

# Even so the compiler mostly reads headers. So it gets the sources of a folder a few at a time, as if they were one: all
# of them take a third of the time, a single one that has changed takes longer. Whoever works in one place all day turns
# it off with -D JOINED=OFF. For this two files of a folder share a private name only for functions that take others.
set(JOINED_AT_MOST 8)
function(join_sources target)
    set_target_properties(${target} PROPERTIES UNITY_BUILD ${JOINED} UNITY_BUILD_MODE GROUP)
    get_target_property(sources ${target} SOURCES)
    list(FILTER sources INCLUDE REGEX "\\.cpp$")
    set(folders "")
    foreach(source ${sources})
        get_filename_component(folder ${source} DIRECTORY)
        list(APPEND folders ${folder})
        list(APPEND in_${folder} ${source})
    endforeach()
    list(REMOVE_DUPLICATES folders)
    foreach(folder ${folders})
        file(RELATIVE_PATH name ${PROJECT_SOURCE_DIR} ${folder})
        string(REPLACE "/" "_" name ${name})
        list(LENGTH in_${folder} count)
        math(EXPR groups "(${count} + ${JOINED_AT_MOST} - 1) / ${JOINED_AT_MOST}")
        set(place 0)
        foreach(source ${in_${folder}})
            math(EXPR group "${place} * ${groups} / ${count}")
            set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${name}_${group})
            math(EXPR place "${place} + 1")
        endforeach()
    endforeach()
endfunction()

set(FOLDER_NEEDS_FILE ${PROJECT_BINARY_DIR}/folder_needs.txt)
file(WRITE ${FOLDER_NEEDS_FILE} "")
set(SUBFOLDERS_FILE ${PROJECT_BINARY_DIR}/subfolders.txt)
file(WRITE ${SUBFOLDERS_FILE} "")

function(target_of folder result)
    string(REPLACE "/" "_" name ${folder})
    set(${result} ${PREFIX}${name} PARENT_SCOPE)
endfunction()

# folder(library/data NEEDS library/base): a static library of all sources in that folder and in those of
# its subfolders that have no line of their own. A folder without sources yet is only a name that passes
# its needs on. PRECOMPILED names its header in cmake/precompiled/, if that isn't qt.
function(folder path)
    cmake_parse_arguments(ARG "" "PRECOMPILED" "NEEDS" ${ARGN})
    target_of(${path} name)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/${path}/*.cpp)
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
    get_property(earlier GLOBAL PROPERTY KWV_FOLDERS)
    foreach(inner ${earlier} library/editors/set)
        if(inner MATCHES "^${path}/")
            list(FILTER sources EXCLUDE REGEX "/${inner}/")
        endif()
    endforeach()
    set_property(GLOBAL APPEND PROPERTY KWV_FOLDERS ${path})
    set_property(GLOBAL PROPERTY KWV_PRECOMPILED_${name} "${ARG_PRECOMPILED}")
    file(GLOB resources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/${path}/resources/*.qrc)
    if(resources)
        qt_add_resources(sources ${resources})
    endif()
    if(sources)
        add_library(${name} STATIC ${sources})
        precompile(${name} "${ARG_PRECOMPILED}")
        join_sources(${name})
        target_link_libraries(${name} PRIVATE ${HOUSE})
        set(scope PUBLIC)
    else()
        add_library(${name} INTERFACE)
        set(scope INTERFACE)
    endif()
    string(REPLACE "/" "_" alias kwv::${path})
    add_library(${alias} ALIAS ${name})
    target_link_libraries(${name} ${scope} ${PREFIX}usage)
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
    precompile(${name} qt)
    target_link_libraries(${name} PRIVATE ${HOUSE})
    foreach(need ${ARG_NEEDS})
        target_of(${need} needed)
        target_link_libraries(${name} PRIVATE ${needed})
    endforeach()
endfunction()

# subfolders(library/data values dates storage): a subfolder may include those that stand before it in this line. Those
# joined by "+" are one whole and include each other. What lies in the folder itself is open to all.
function(subfolders path)
    list(JOIN ARGN " " order)
    file(APPEND ${SUBFOLDERS_FILE} "${path}: ${order}\n")
endfunction()
