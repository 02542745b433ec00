# How folders of assets/ become packages. Every picture and sound is a step of its own, so what changed is made
# again alone. The programs that make them are no files that these steps depend on, only their sources are: else
# every change of the engine would make everything anew.
#
# An entry is PATH-IN-PACKAGE=FILE. What is made on the way lies below ${made}.
find_program(RSVG_CONVERT rsvg-convert REQUIRED)

# write_package(OUTPUT LIST FORM ENTRY …): FORM is "plain", or "" for a compressed one. The file LIST is written
# only when it changed.
function(write_package output list form)
  string(REPLACE ";" "\n" lines "${ARGN}")
  file(GENERATE OUTPUT ${list} CONTENT "${lines}\n")
  list(TRANSFORM ARGN REPLACE "^[^=]*=" "" OUTPUT_VARIABLE files)
  file(RELATIVE_PATH name ${CMAKE_RUNTIME_OUTPUT_DIRECTORY} ${output})
  add_custom_command(OUTPUT ${output}
    COMMAND vdrpacker gather ${list} ${output} ${form}
    DEPENDS ${list} ${files} ${CMAKE_SOURCE_DIR}/src/base/vdr/vdr_packer.cpp
    COMMENT "Packing ${name}" VERBATIM)
endfunction()

# draw_picture(SVG PNG [SHOWN-WIDTH])
function(draw_picture source output)
  file(RELATIVE_PATH name ${made} ${output})
  add_custom_command(OUTPUT ${output}
    COMMAND draw-picture ${RSVG_CONVERT} ${source} ${output} ${ARGN}
    DEPENDS ${source} ${CMAKE_SOURCE_DIR}/tools/draw-picture/main.cpp COMMENT "Drawing ${name}" VERBATIM)
endfunction()

# make_entries(RESULT FOLDER FILE …): the entries for these files of a folder that is laid out like assets/.
function(make_entries result folder)
  file(RELATIVE_PATH own ${CMAKE_CURRENT_SOURCE_DIR} ${folder})
  cmake_path(APPEND made ${own} OUTPUT_VARIABLE into)
  list(FILTER ARGN EXCLUDE REGEX "\\.md$")
  set(entries "")
  foreach(file ${ARGN})
    set(source ${folder}/${file})
    if(file MATCHES "^(.*)\\.svg$")
      set(file ${CMAKE_MATCH_1}.png)
      cmake_path(APPEND into ${file} OUTPUT_VARIABLE output)
      draw_picture(${source} ${output})
      set(source ${output})
    elseif(file MATCHES "^(sounds/.*)\\.txt$")
      set(file ${CMAKE_MATCH_1}.wav)
      cmake_path(APPEND into ${file} OUTPUT_VARIABLE output)
      add_custom_command(OUTPUT ${output} COMMAND make-sounds ${source} ${output}
        DEPENDS ${source} ${CMAKE_SOURCE_DIR}/tools/make-sounds/main.cpp COMMENT "Making ${file}" VERBATIM)
      set(source ${output})
    elseif(file MATCHES "^(.*)\\.record$")
      set(file ${CMAKE_MATCH_1}.bytes)
      cmake_path(APPEND into ${file} OUTPUT_VARIABLE output)
      add_custom_command(OUTPUT ${output} COMMAND make-record ${source} ${output}
        DEPENDS ${source} ${CMAKE_SOURCE_DIR}/tools/make-record/main.cpp COMMENT "Making ${file}" VERBATIM)
      set(source ${output})
    endif()
    string(REGEX REPLACE "^pictures/(.*)" "\\1" file ${file})
    list(APPEND entries ${file}=${source})
  endforeach()
  set(${result} ${entries} PARENT_SCOPE)
endfunction()

# add_segments(ENTRIES FILE): each record is there once more for every number in FILE, as NAME_NUMBER.
function(add_segments list_name file)
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${file})
  file(STRINGS ${file} lines REGEX "^[0-9]")
  string(REPLACE " " ";" segments "${lines}")
  set(records ${${list_name}})
  list(FILTER records INCLUDE REGEX "\\.bytes=")
  foreach(segment ${segments})
    list(TRANSFORM records REPLACE "\\.bytes=" "_${segment}.bytes=" OUTPUT_VARIABLE named)
    list(APPEND ${list_name} ${named})
  endforeach()
  set(${list_name} ${${list_name}} PARENT_SCOPE)
endfunction()

# picture_bundles(RESULT FOLDER FILE TO): the bundles of one picture; one for each line of a sizes.txt beside it.
function(picture_bundles result folder file to)
  cmake_path(REMOVE_EXTENSION file LAST_ONLY OUTPUT_VARIABLE name)
  cmake_path(REPLACE_FILENAME file sizes.txt OUTPUT_VARIABLE table)
  set(sizes ${name})
  if(EXISTS ${folder}/${table})
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${folder}/${table})
    file(STRINGS ${folder}/${table} sizes REGEX "^[a-z]")
    list(TRANSFORM sizes PREPEND ${name}/)
  endif()
  file(RELATIVE_PATH own ${CMAKE_CURRENT_SOURCE_DIR} ${folder})
  set(outputs "")
  foreach(size ${sizes})
    separate_arguments(size UNIX_COMMAND ${size})
    list(POP_FRONT size bundle)
    set(picture ${folder}/${file})
    if(file MATCHES "\\.svg$")
      set(picture ${made}/${own}/${bundle}.png)
      draw_picture(${folder}/${file} ${picture} ${size})
    endif()
    write_package(${to}/${bundle} ${made}/${own}/${bundle}.list plain picture.png=${picture})
    list(APPEND outputs ${to}/${bundle})
  endforeach()
  set(${result} ${outputs} PARENT_SCOPE)
endfunction()

# bundles(NAME TO): everything of assets/NAME at the same path below TO. A folder "….pack" becomes one file, a
# picture outside of these a bundle of its own without an extension; other files stay as they are.
function(bundles name to)
  set(folder ${CMAKE_CURRENT_SOURCE_DIR}/${name})
  file(GLOB_RECURSE files FOLLOW_SYMLINKS CONFIGURE_DEPENDS RELATIVE ${folder} ${folder}/*)
  list(FILTER files EXCLUDE REGEX "(\\.md|sizes\\.txt|segments\\.txt)$")
  set(packs "")
  set(outputs "")
  foreach(file ${files})
    if(file MATCHES "^(.*\\.pack)/(.*)$")
      list(APPEND packs ${CMAKE_MATCH_1})
      list(APPEND in_${CMAKE_MATCH_1} ${CMAKE_MATCH_2})
    elseif(file MATCHES "\\.(svg|png)$")
      picture_bundles(sizes ${folder} ${file} ${to})
      list(APPEND outputs ${sizes})
    else()
      add_custom_command(OUTPUT ${to}/${file} COMMAND ${CMAKE_COMMAND} -E copy ${folder}/${file} ${to}/${file}
        DEPENDS ${folder}/${file} COMMENT "Copying ${name}/${file}" VERBATIM)
      list(APPEND outputs ${to}/${file})
    endif()
  endforeach()
  list(REMOVE_DUPLICATES packs)
  foreach(pack ${packs})
    make_entries(entries ${folder}/${pack} ${in_${pack}})
    if(EXISTS ${folder}/${pack}/segments.txt)
      add_segments(entries ${folder}/${pack}/segments.txt)
    endif()
    write_package(${to}/${pack} ${made}/${name}/${pack}.list "" ${entries})
    list(APPEND outputs ${to}/${pack})
  endforeach()
  add_custom_target(assets_${name} DEPENDS ${outputs})
  add_dependencies(assets assets_${name})
endfunction()
