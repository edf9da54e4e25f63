#!/bin/bash
# Compiles through ccache. Files of the build folder are named from there, so that what one checkout has compiled
# serves the others beside it: ccache doesn't do that for precompiled headers.
export CCACHE_BASEDIR=${0%/*/*/*} CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros
exec ccache "${@//"$PWD/"/}"
