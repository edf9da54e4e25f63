#!/bin/bash
# Compiles through ccache. Files of the build folder are named from there, so that what one checkout has compiled
# serves the others beside it. A precompiled header names files of its own checkout and is made in each; ccache
# compares the text that went into it instead.
export CCACHE_BASEDIR=${0%/*/*/*} CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_PCH_EXTSUM=1
arguments=("${@//"$PWD/"/}")
[[ " $* " == *" -emit-pch "* ]] || exec ccache "${arguments[@]}"
for ((i = 0; i < $#; ++i)); do [ "${arguments[i]}" = -o ] && header=${arguments[i + 1]}; done
"${arguments[@]}" && "${arguments[@]/%-emit-pch/-w}" -E -P -dD -o "$header.sum"
