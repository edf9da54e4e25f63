# Sources are found by folder: a new file belongs to the layer in whose folder it lies.

# Automoc looks for new classes only after a CMake file has changed: the included one does with every new source.
macro(find_sources list)
  cmake_parse_arguments(find "" "" "FROM;WITHOUT" ${ARGN})
  set(${list} "")
  foreach(folder ${find_FROM})
    file(GLOB_RECURSE found CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.cpp ${CMAKE_SOURCE_DIR}/${folder}/*.h)
    list(APPEND ${list} ${found})
  endforeach()
  foreach(folder ${find_WITHOUT})
    list(FILTER ${list} EXCLUDE REGEX "^${CMAKE_SOURCE_DIR}/${folder}/")
  endforeach()
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/${list}.cmake CONTENT "# ${${list}}\n" @ONLY)
  include(${CMAKE_BINARY_DIR}/${list}.cmake)
endmacro()

# layer(NAME FROM folders… [WITHOUT folders…] USES libraries… PRECOMPILED headers…)
# An object library, so that what registers itself is never left out of the program. A program names every layer
# that it holds: objects don't follow from one layer to the next, as include folders and libraries do.
function(layer name)
  cmake_parse_arguments(layer "" "" "FROM;WITHOUT;USES;PRECOMPILED" ${ARGN})
  find_sources(${name}_files FROM ${layer_FROM} WITHOUT ${layer_WITHOUT})
  if(NOT ${name}_files MATCHES "\\.cpp")
    add_library(${name} INTERFACE)
    target_link_libraries(${name} INTERFACE ${layer_USES})
    target_include_directories(${name} INTERFACE ${CMAKE_SOURCE_DIR}/src)
    return()
  endif()
  add_library(${name} OBJECT ${${name}_files})
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
  target_link_libraries(${name} PUBLIC ${layer_USES})
  target_precompile_headers(${name} PRIVATE ${layer_PRECOMPILED})
endfunction()
