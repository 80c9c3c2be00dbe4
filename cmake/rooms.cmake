# Every room is one static library with one test program. Its sources are found, not listed:
#
#   src/<room>/**/*.cpp          the library                velmor_<room>
#   src/<room>/testing/**/*.cpp  fakes for other rooms      velmor_<room>_testing
#   src/<room>/tests/**/*.cpp    its tests                  velmor_<room>_tests, one CTest entry
#
# room(game USES base) is all that a new room needs. USES names rooms and other libraries it links. HEAVY is a room whose
# every source knows half the house.

# Debian's libraries fit together; others, such as Homebrew's beside the programs in $PATH, don't fit them.
set(CMAKE_FIND_USE_SYSTEM_ENVIRONMENT_PATH OFF)
set(CMAKE_FIND_USE_CMAKE_ENVIRONMENT_PATH OFF)

find_package(GTest REQUIRED)
find_package(Threads REQUIRED)

add_library(velmor_options INTERFACE)
set(warnings -Wall -Wextra -Werror -Wnon-virtual-dtor)
target_compile_options(velmor_options INTERFACE ${warnings})
target_include_directories(velmor_options INTERFACE ${CMAKE_SOURCE_DIR}/src)
include(${CMAKE_CURRENT_LIST_DIR}/standard_library.cmake)

function(_velmor_libraries result)
  set(libraries)
  foreach(name IN LISTS ARGN)
    if(EXISTS ${CMAKE_SOURCE_DIR}/src/${name}/CMakeLists.txt)
      list(APPEND libraries velmor_${name})
    else()
      list(APPEND libraries ${name})
    endif()
  endforeach()
  set(${result} ${libraries} PARENT_SCOPE)
endfunction()

# Up to `most` sources of a folder are compiled as one, since their headers cost more than they do; whoever changes one of
# them waits for all. What joins them is the same text in every clone, which ccache knows again.
function(_velmor_join result room most)
  set(sources ${ARGN})
  list(TRANSFORM sources PREPEND ${room}/)
  set(folders ${sources})
  list(TRANSFORM folders REPLACE "/[^/]*$" "")
  list(REMOVE_DUPLICATES folders)
  set(joined)
  foreach(folder IN LISTS folders)
    set(here ${sources})
    list(FILTER here INCLUDE REGEX "^${folder}/[^/]*$")
    list(LENGTH here count)
    math(EXPR last "${count} - 1")
    math(EXPR parts "${last} / ${most} + 1")
    math(EXPR size "${last} / ${parts} + 1")
    string(MAKE_C_IDENTIFIER ${folder} name)
    foreach(first RANGE 0 ${last} ${size})
      list(SUBLIST here ${first} ${size} together)
      list(TRANSFORM together REPLACE ".+" "#include \"\\0\"\n")
      list(JOIN together "" text)
      set(file ${CMAKE_CURRENT_BINARY_DIR}/${name}_${first}.cpp)
      file(CONFIGURE OUTPUT ${file} CONTENT "${text}" @ONLY)
      list(APPEND joined ${file})
    endforeach()
  endforeach()
  set(${result} ${joined} PARENT_SCOPE)
endfunction()

# Without sources of its own a library passes on what it uses.
function(_velmor_add_library target sources)
  if(sources)
    add_library(${target} STATIC ${sources})
    target_link_libraries(${target} PUBLIC ${ARGN})
  else()
    add_library(${target} INTERFACE)
    target_link_libraries(${target} INTERFACE ${ARGN})
  endif()
endfunction()

function(room name)
  cmake_parse_arguments(ARG "HEAVY" "" "USES;TESTS_USE" ${ARGN})
  _velmor_libraries(uses ${ARG_USES})
  _velmor_libraries(tests_use ${ARG_TESTS_USE})

  file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} *.cpp)
  set(testing ${sources})
  set(tests ${sources})
  list(FILTER sources EXCLUDE REGEX "(^|/)(tests|testing)/|^main\\.cpp$")
  list(FILTER testing INCLUDE REGEX "(^|/)testing/")
  list(FILTER tests INCLUDE REGEX "(^|/)tests/")

  # Fakes may use the fakes of the rooms below.
  set(below)
  foreach(used IN LISTS uses tests_use)
    if(used MATCHES "^velmor_[a-z]+$")
      list(APPEND below ${used}_testing)
    endif()
  endforeach()
  set(most 8)
  if(ARG_HEAVY)
    set(most 3)
  endif()
  _velmor_join(joined_sources ${name} ${most} ${sources})
  _velmor_join(joined_testing ${name} ${most} ${testing})
  _velmor_join(joined_tests ${name} 3 ${tests})
  _velmor_add_library(velmor_${name} "${joined_sources}" velmor_options ${uses})
  _velmor_add_library(velmor_${name}_testing "${joined_testing}" velmor_${name} ${below} GTest::gtest GTest::gmock)

  if(tests)
    add_executable(velmor_${name}_tests ${joined_tests})
    target_link_libraries(velmor_${name}_tests PRIVATE velmor_${name}_testing ${tests_use} GTest::gtest_main)
    add_test(NAME ${name} COMMAND velmor_${name}_tests --gtest_brief=1 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    set_tests_properties(${name} PROPERTIES TIMEOUT 300)
  endif()

  # Never built with the rest: it tells editors the flags of each single source.
  add_library(velmor_${name}_each OBJECT EXCLUDE_FROM_ALL ${sources} ${testing} ${tests})
  target_link_libraries(velmor_${name}_each PRIVATE velmor_${name}_testing ${tests_use})
endfunction()

# A program in tools/ or bench/ made of one source file.
function(program name)
  cmake_parse_arguments(ARG "" "" "USES" ${ARGN})
  _velmor_libraries(uses ${ARG_USES})
  add_executable(${name} ${name}.cpp)
  target_link_libraries(${name} PRIVATE velmor_options ${uses})
endfunction()
