# How everything is compiled and linked.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_POSITION_INDEPENDENT_CODE ON)
set(CMAKE_AUTOMOC ON)
set(CMAKE_LINK_DEPENDS_NO_SHARED ON)                   # a test isn't linked again because app.so changed
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
option(SANITIZE "Address and undefined-behaviour sanitizers" OFF)

add_compile_options(-Wall -Wextra -Wmissing-prototypes
  -Werror=dangling -Werror=return-stack-address -Werror=unused-result -Werror=deprecated-this-capture
  "SHELL:-Xclang -fno-pch-timestamp")                  # lets ccache hit with precompiled headers
add_compile_definitions(QT_NO_CAST_FROM_BYTEARRAY)
add_link_options(-fuse-ld=mold)
if(SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
endif()

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/cmake/compile.sh)
endif()
