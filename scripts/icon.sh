#!/bin/bash
# Adds an icon by its meaning:  scripts/icon.sh kitchen food
# takes the drawing "food" of the Fluent System Icons (npm) in the sizes it has, and makes it known as Icons.kitchen.
set -e
[ $# = 2 ] || { sed -n '2,3s/^# //p' "$0"; exit 1; }
cd "$(dirname "$0")/.."
drawings=${XDG_CACHE_HOME:-$HOME/.cache}/tillora-icons
if [ ! -d "$drawings" ]; then
  new=$(mktemp -d)
  (cd "$new" && npm pack --silent @fluentui/svg-icons && tar xzf ./*.tgz)
  mkdir -p "$(dirname "$drawings")" && mv "$new/package/icons" "$drawings"
fi
[ -f "$drawings/$2_20_regular.svg" ] || { echo "no drawing \"$2\" in size 20"; exit 1; }

{
  echo '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 28 28">'
  for style in regular filled; do
    for size in 12 16 20 28; do
      file=$drawings/$2_${size}_$style.svg
      [ ! -f "$file" ] || sed -E "s/<svg[^>]*>//; s/<\/svg>//; s/<path /<path id=\"$style$size\" /" "$file"
      [ ! -f "$file" ] || echo
    done
  done
  echo '</svg>'
} > "assets/icons/$1.svg"

list=src/core/theme/Icons.qml
{
  sed '/readonly property/,$d' $list
  for file in assets/icons/*.svg; do
    name=$(basename "$file" .svg)
    echo "    readonly property string $name: \"$name\""
  done
  echo '}'
} > $list.new
mv $list.new $list
