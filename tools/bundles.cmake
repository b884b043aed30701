# Most of the time of a compilation goes into headers, so the files of a folder are compiled some at
# a time, as one: a full build takes a sixth of the work. Names in an unnamed namespace must therefore
# differ within a folder. `-DBUNDLE=1` compiles each file alone.
set(BUNDLE 8 CACHE STRING "Source files compiled as one")

# Writes files that each include about `size` of the given ones, and adds them to a list of sources.
# A file's bundle follows from its name, so a new file leaves the other bundles as they are.
function(write_bundles list name first_line size files)
  list(LENGTH files count)
  set(bundles 1)
  set(capacity ${size})
  while(capacity LESS count)
    math(EXPR bundles "${bundles} * 2")
    math(EXPR capacity "${capacity} * 2")
  endwhile()
  set(keys)
  foreach(file ${files})
    if(size EQUAL 1)
      get_filename_component(key ${file} NAME_WE)
    else()
      string(MD5 hash ${file})
      string(SUBSTRING ${hash} 0 6 hash)
      math(EXPR key "0x${hash} % ${bundles}")
    endif()
    list(APPEND keys ${key})
    string(APPEND includes_${key} "#include \"${file}\"\n")
  endforeach()
  list(REMOVE_DUPLICATES keys)
  foreach(key ${keys})
    set(bundle ${CMAKE_BINARY_DIR}/bundles/${name}_${key}.cpp)
    file(CONFIGURE OUTPUT ${bundle} CONTENT "${first_line}${includes_${key}}" @ONLY)
    list(APPEND ${list} ${bundle})
  endforeach()
  set(${list} ${${list}} PARENT_SCOPE)
endfunction()

# Lists `top` and the folders below it, as paths from the project's root.
function(folders_of list top)
  file(GLOB_RECURSE files CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}
       ${CMAKE_SOURCE_DIR}/${top}/*.cpp ${CMAKE_SOURCE_DIR}/${top}/*.h)
  list(TRANSFORM files REPLACE "/[^/]+$" "")
  list(REMOVE_DUPLICATES files)
  set(${list} ${files} PARENT_SCOPE)
endfunction()

# Collects the sources of the given folders, without any main.cpp. The field types of a folder's
# headers are compiled in bundles of their own: see base/type_of.h.
function(bundle_sources list)
  set(sources)
  foreach(folder ${ARGN})
    # Includes name files from src/ and tests/, and all others from the project's root.
    string(REGEX MATCH "^(src|tests)" base ${folder})
    set(base ${CMAKE_SOURCE_DIR}/${base})
    string(REPLACE / _ stem ${folder})
    file(GLOB files RELATIVE ${base} ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
    list(FILTER files EXCLUDE REGEX "(^|/)main\\.cpp$")
    write_bundles(sources ${stem} "" ${BUNDLE} "${files}")
    if(NOT folder MATCHES "^tests")
      file(GLOB headers RELATIVE ${base} ${CMAKE_SOURCE_DIR}/${folder}/*.h)
      write_bundles(sources types_${stem} "#include \"base/type_of.h\"\n" 32 "${headers}")
    endif()
  endforeach()
  set(${list} ${sources} PARENT_SCOPE)
endfunction()
