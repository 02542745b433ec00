# One folder below src/ is one static library. `module(NAME USES …)` makes it and refuses every
# include of a folder that is not listed, so that arrows between folders only point down.
#
#   module(game/levels USES base serialization core game/core LINKS SQLiteCpp)
#
# A folder's tests stand in tests/NAME, its benchmarks in bench/NAME; both are found by themselves.

# The standard library, compiled once for everybody.
set(STANDARD_HEADERS
  <algorithm> <array> <chrono> <cmath> <cstdint> <cstring> <functional> <map> <memory>
  <optional> <span> <string> <string_view> <unordered_map> <utility> <vector>)
file(WRITE ${CMAKE_BINARY_DIR}/standard.cpp "")
add_library(standard OBJECT ${CMAKE_BINARY_DIR}/standard.cpp)
target_precompile_headers(standard PRIVATE ${STANDARD_HEADERS})

function(module name)
  cmake_parse_arguments(ARG "" "" "USES;LINKS" ${ARGN})
  set(folder ${CMAKE_SOURCE_DIR}/src/${name})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp ${folder}/*.h)
  if(NOT sources)
    return()
  endif()
  string(REPLACE "/" "_" target ${name})

  add_library(${target} STATIC ${sources})
  target_include_directories(${target} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_precompile_headers(${target} REUSE_FROM standard)
  string(REPLACE "/" "_" used "${ARG_USES}")
  foreach(library ${used})
    if(TARGET ${library})
      target_link_libraries(${target} PUBLIC ${library})
    endif()
  endforeach()
  target_link_libraries(${target} PRIVATE ${ARG_LINKS})
  set_target_properties(${target} PROPERTIES LINKER_LANGUAGE CXX)

  set(stamp ${CMAKE_BINARY_DIR}/includes/${target}.ok)
  add_custom_command(OUTPUT ${stamp}
    COMMAND ${CMAKE_COMMAND} -DNAME=${name} "-DUSES=${ARG_USES}" -DROOT=${CMAKE_SOURCE_DIR}/src
            -DSTAMP=${stamp} -P ${CMAKE_SOURCE_DIR}/cmake/check_includes.cmake
    DEPENDS ${sources} ${CMAKE_SOURCE_DIR}/cmake/check_includes.cmake ${CMAKE_SOURCE_DIR}/src/CMakeLists.txt
    COMMENT "Checking what ${name} includes" VERBATIM)
  add_custom_target(includes_${target} DEPENDS ${stamp})
  add_dependencies(${target} includes_${target})

  set_property(GLOBAL APPEND PROPERTY SUDOKU_MODULES ${name})
endfunction()
