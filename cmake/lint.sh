#!/bin/bash
# Lints some screens. Qt 6.4's linter itself crashes now and then, and at some screens only together: that is no fault of theirs, so it is
# asked again about each half of them.
linter=() screens=()
for word; do
    if [[ $word = *.qml ]]; then screens+=("$word"); else linter+=("$word"); fi
done
ask() {
    "${linter[@]}" "$@"
    local result=$? half=$((($# + 1) / 2))
    [ $result -ge 128 ] && [ $result != 255 ] || return $result      # 255: it has found something
    [ $# -gt 1 ] || { "${linter[@]}" "$@"; return; }
    ask "${@:1:half}" && ask "${@:half + 1}"
}
ask "${screens[@]}" || exit 1                # 255 would end xargs early
