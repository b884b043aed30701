# Most of the time of a compilation goes into headers, so the files of a room are compiled some at a
# time, as one: a full build takes a sixth of the work. Names in an unnamed namespace must therefore
# differ within a room. `-DBUNDLE=1` compiles each file alone.
set(BUNDLE 8 CACHE STRING "Source files compiled as one")

# Writes a file that includes the given ones, and adds it to a list of sources.
function(write_bundle list name first_line files)
  list(TRANSFORM files REPLACE "(.+)" "#include \"\\1\"")
  list(JOIN files "\n" includes)
  set(file ${CMAKE_BINARY_DIR}/bundles/${name}.cpp)
  file(CONFIGURE OUTPUT ${file} CONTENT "${first_line}${includes}\n" @ONLY)
  set(${list} ${${list}} ${file} PARENT_SCOPE)
endfunction()

# Collects the sources below a folder, room by room. The field types of a room's headers are compiled
# in bundles of their own: see base/type_of.h.
function(bundle_sources list folder)
  set(root ${CMAKE_SOURCE_DIR}/${folder})
  file(GLOB sources CONFIGURE_DEPENDS ${root}/*.cpp)
  file(GLOB_RECURSE rooms LIST_DIRECTORIES true CONFIGURE_DEPENDS RELATIVE ${root} ${root}/*)
  foreach(room ${rooms})
    if(NOT IS_DIRECTORY ${root}/${room})
      continue()
    endif()
    string(REPLACE / _ stem ${room})
    file(GLOB files CONFIGURE_DEPENDS RELATIVE ${root} ${root}/${room}/*.cpp)
    set(number 0)
    while(files)
      list(SUBLIST files 0 ${BUNDLE} some)
      list(REMOVE_ITEM files ${some})
      write_bundle(sources ${folder}_${stem}_${number} "" "${some}")
      math(EXPR number "${number} + 1")
    endwhile()
    file(GLOB headers CONFIGURE_DEPENDS RELATIVE ${root} ${root}/${room}/*.h)
    set(number 0)
    while(headers AND folder STREQUAL src)
      list(SUBLIST headers 0 40 some)
      list(REMOVE_ITEM headers ${some})
      write_bundle(sources types_${stem}_${number} "#include \"base/type_of.h\"\n" "${some}")
      math(EXPR number "${number} + 1")
    endwhile()
  endforeach()
  set(${list} ${sources} PARENT_SCOPE)
endfunction()
