#!/usr/bin/env bash
# Plays the scripts of the scene "Edit". Usage: editor_test.sh LUMVAEL CASE
set -eu
game=$1
scripts=$(cd "$(dirname "$0")/../play/editor" && pwd)
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
export SDL_VIDEODRIVER=dummy LUMVAEL_FIRST_SCENE=Edit

play() { "$game" --run "$scripts/$1.play" --seed 1 --data "$work/data" "${@:2}"; }

# A map is made, and outlasts a restart unchanged.
map() {
  play make
  cp -r "$work/data/save/100" "$work/made"
  play again
  diff -r "$work/made" "$work/data/save/100"
}

trial() { play trial; }

telephone() { play windows --size 2400x1080; }
tablet() { play windows --size 1024x768; }

"$2"
