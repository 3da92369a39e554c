# Compiles files together: reading the same headers takes most of a compiler's time. A batch is about a dozen
# files of a folder and those below it that open the same names for all their code. Which one a file belongs to
# follows from its name, so a new one moves no other.
#
# Whoever works on a file shouldn't wait for its neighbours. So tools/setup.sh lists in edited.txt what is being
# changed, and these files' batches are compiled file by file.

option(BATCHES "Compile files together. Without it a missing include shows that a neighbour makes up for" ON)

set(edited_list ${CMAKE_BINARY_DIR}/edited.txt)
if(NOT EXISTS ${edited_list})
  file(TOUCH ${edited_list})
endif()
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${edited_list})
file(STRINGS ${edited_list} EDITED)

function(compile_in_batches target)  # and its sources; generated ones are compiled alone
  if(NOT BATCHES)
    return()
  endif()
  foreach(path ${ARGN})
    file(RELATIVE_PATH file ${CMAKE_SOURCE_DIR} ${path})  # the rest of the path may hold any character
    if(NOT file MATCHES "^((src|tests)/[^/]+(/[^/]+/)?)")
      continue()
    endif()
    set(folder "${CMAKE_MATCH_1}")
    file(STRINGS ${path} opened REGEX "^using (enum|namespace) ")
    string(MAKE_C_IDENTIFIER "${folder}${opened}" folder)
    list(APPEND folders ${folder})
    list(APPEND files_${folder} ${file})
  endforeach()
  if(NOT folders)
    return()
  endif()
  list(REMOVE_DUPLICATES folders)

  foreach(folder ${folders})
    list(LENGTH files_${folder} count)
    set(parts 1)
    while(count GREATER 16)
      math(EXPR count "${count} / 2")
      math(EXPR parts "${parts} * 2")
    endwhile()
    foreach(file ${files_${folder}})
      cmake_path(GET file FILENAME name)
      string(MD5 hash ${name})
      string(SUBSTRING ${hash} 0 4 hash)
      math(EXPR part "0x${hash} % ${parts}")
      list(APPEND batches ${folder}_${part})
      list(APPEND batch_${folder}_${part} ${file})
    endforeach()
  endforeach()
  list(REMOVE_DUPLICATES batches)

  foreach(batch ${batches})
    set(untouched ${batch_${batch}})
    list(REMOVE_ITEM untouched ${EDITED})
    if(untouched STREQUAL batch_${batch})
      set_source_files_properties(${untouched} PROPERTIES UNITY_GROUP ${batch})
    endif()
  endforeach()
  set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)

  # Never built: editors read in compile_commands.json how each file is compiled.
  add_library(${target}_for_editors OBJECT EXCLUDE_FROM_ALL ${ARGN})
  target_link_libraries(${target}_for_editors PRIVATE $<TARGET_PROPERTY:${target},LINK_LIBRARIES>)
  target_precompile_headers(${target}_for_editors REUSE_FROM ${target})
  target_compile_options(${target}_for_editors PRIVATE $<TARGET_PROPERTY:${target},COMPILE_OPTIONS>)
endfunction()
