# module(NAME USES …): builds a library from one folder in src/. The build fails if the folder includes
# headers of a module that isn't listed. This ensures that modules only depend on lower ones.
#
#   module(game/levels USES base serialization core game/core LINKS SQLiteCpp)
#
# A module with the option OPTIMISED is also optimised in debug builds. Tests in tests/NAME and benchmarks in
# bench/NAME are found automatically, including those in subfolders.
function(module name)
  cmake_parse_arguments(ARG "OPTIMISED" "" "USES;LINKS" ${ARGN})
  set(folder ${CMAKE_SOURCE_DIR}/src/${name})
  file(GLOB_RECURSE files CONFIGURE_DEPENDS ${folder}/*.cpp ${folder}/*.h)
  set(sources ${files})
  list(FILTER sources INCLUDE REGEX "\\.cpp$")
  if(NOT sources)
    message(FATAL_ERROR "The module ${name} has no sources in src/${name}.")
  endif()
  string(REPLACE "/" "_" target ${name})

  add_library(${target})
  # Also optimise core for the fuzzers, which spend most of their time in its JSON code.
  if(ARG_OPTIMISED OR (SUDOKU_FUZZ AND name STREQUAL core))
    compile(${target} optimised ${sources})
  else()
    compile(${target} plain ${sources})
  endif()
  foreach(used ${ARG_USES})
    string(REPLACE "/" "_" library ${used})
    if(NOT TARGET ${library})
      message(FATAL_ERROR "The module ${name} uses ${used}, but no module with this name is defined above it in src/CMakeLists.txt.")
    endif()
    target_link_libraries(${target} PUBLIC ${library})
  endforeach()
  # The module's tests may call these libraries, too. This must work for both shared and static modules.
  foreach(library ${ARG_LINKS})
    target_link_libraries(${target} PRIVATE ${library} INTERFACE $<LINK_ONLY:${library}>)
  endforeach()

  set(stamp ${CMAKE_BINARY_DIR}/includes/${target}.ok)
  add_custom_command(OUTPUT ${stamp}
    COMMAND ${CMAKE_COMMAND} -DNAME=${name} "-DUSES=${ARG_USES}" -DROOT=${CMAKE_SOURCE_DIR}/src
            -DSTAMP=${stamp} -P ${CMAKE_SOURCE_DIR}/cmake/check_includes.cmake
    DEPENDS ${files} ${CMAKE_SOURCE_DIR}/cmake/check_includes.cmake ${CMAKE_SOURCE_DIR}/src/CMakeLists.txt
    COMMENT "Checking the includes of ${name}" VERBATIM)
  add_custom_target(includes_${target} DEPENDS ${stamp})
  add_dependencies(${target} includes_${target})

  set_property(GLOBAL APPEND PROPERTY SUDOKU_MODULES ${name})
endfunction()

# Fails if a source file doesn't belong to any module. Otherwise, the build would silently leave it out.
function(refuse_sources_without_module root)
  get_property(modules GLOBAL PROPERTY SUDOKU_MODULES)
  file(GLOB_RECURSE strays RELATIVE ${root} ${root}/*.cpp)
  foreach(name ${modules} ${ARGN})
    list(FILTER strays EXCLUDE REGEX "^${name}(/|$)")
  endforeach()
  if(strays)
    message(FATAL_ERROR "These source files in ${root} don't belong to a module: ${strays}")
  endif()
endfunction()
