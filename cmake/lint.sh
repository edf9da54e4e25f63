#!/bin/bash
# Lints some screens. Qt 6.4's linter itself crashes now and then: that is no fault of a screen, so it is asked again.
for try in 1 2 3; do
    "$@"
    result=$?
    [ $result -ge 128 ] && [ $result != 255 ] || break      # 255: it has found something
done
[ $result = 0 ] || exit 1   # 255 would end xargs early
