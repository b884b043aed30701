#!/usr/bin/env bash
# Tries what only the whole program shows: its data folder, and broken files beside a copy of it.
# Usage: program_test.sh LUMVAEL CASE
set -u
game=$1
root=$(cd "$(dirname "$0")/../.." && pwd)
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
export XDG_DATA_HOME=$work/home TMPDIR=$work SDL_VIDEODRIVER=dummy
cd "$work" || exit 1
echo "see 剧情模式" >start.play

fail() {
  echo "FAILED: $*"
  cat out 2>/dev/null
  exit 1
}
run() { "$game" "$@" >out 2>&1; }

fresh() {
  mkdir -p mine/server && echo thesis >mine/thesis.txt && echo code >mine/server/main.cpp
  run --run start.play --data mine || fail "a folder with other files can't be played in"
  run --run start.play --data mine --fresh && fail "--fresh took a folder that isn't the game's"
  [ -f mine/thesis.txt ] && [ -f mine/server/main.cpp ] || fail "a user's file is gone"

  run --run start.play --data own --fresh || fail "a new folder"
  mkdir -p own/save own/server
  touch own/notes.txt own/save/notes.txt own/save/qox_save01.data own/server/world.db
  run --run start.play --data own --fresh || fail "the game's own folder"
  [ -f own/notes.txt ] && [ -f own/save/notes.txt ] || fail "a user's file is gone"
  [ ! -e own/save/qox_save01.data ] && [ ! -e own/server/world.db ] || fail "a game file is left"
}

script_without_data() {
  mkdir -p home/lumvael/save && echo saved >home/lumvael/save/qox_save01.data
  printf 'see 剧情模式\nwait 1\ntap 剧情模式\nsee 跳过\n' >new.play
  run --run new.play || fail "the script didn't begin a new game"
  [ "$(find home -type f)" = home/lumvael/save/qox_save01.data ] || fail "it used the player's folder"
  ! compgen -G 'lumvael-*' || fail "its temporary folder is left"
}

second_game() {
  mkfifo slow.play
  "$game" --run slow.play --data shared >first 2>&1 &
  exec 3>slow.play  # returns when the first game reads its script, and so holds the folder
  touch shared/values.json
  run --run start.play --data shared --fresh 3>&- && fail "a second game ran"
  grep -q "already running" out || fail "it doesn't say why"
  [ -f shared/values.json ] || fail "it deleted the first one's files"
  exec 3>&-
  wait
  run --run start.play --data shared || fail "the folder stays locked"
}

# A game is the same in a fresh program and after another one: its screens and its save.
after_another() {
  cat >story.play <<'LINES'
see 剧情模式
wait 1
seed 7
tap 剧情模式
tap 跳过
tap 确定
see 蒲团
wait 1
screen
tap 妹妹
wait 1
screen
back
day 3
tap 妹妹
wait 1
screen
back
wait 1
back
tap 确定
LINES
  cat >online.play <<'LINES'
see 剧情模式
wait 1
seed 7
enter 青禾
wait 5 # messages drift meanwhile, as far as the replies take
screen
tap 出门
walk 稍候坪
screen
tap 世界
wait 0.5
screen
back
leave
LINES
  for first in story online; do
    [ $first = story ] && second=online || second=story
    "$game" --run $second.play --data fresh_$second >fresh 2>out || fail "the $second"
    cat $first.play $second.play >both.play
    "$game" --run both.play --data after_$first >both 2>out || fail "the $second after the $first"
    grep -a '^  ' fresh >screens
    grep -a '^  ' both | tail -n "$(wc -l <screens)" | diff screens - >out || fail "the $second after the $first"
  done
  diff fresh_story/save/qox_save01.data after_online/save/qox_save01.data >out || fail "the save"
}

# A copy of the program uses the assets beside it, so these can be broken.
broken_windows() {
  mkdir copy && cp -r "$root/assets" copy/ && { ln "$game" copy/ 2>/dev/null || cp "$game" copy/; }
  game=$work/copy/$(basename "$game")
  while read -r name script edit; do
    file=$(find copy/assets/scenes -name "$name")
    cp "$file" whole.xml && sed -i -E "$edit" "$file"
    cmp -s "$file" whole.xml && fail "the edit of $name changes nothing"
    run --run "$root/tests/play/story/$script.play" --data data --fresh
    status=$?
    [ $status = 1 ] || fail "$name: exit code $status"
    grep -q "ERROR.*assets/scenes/.*\.xml:[0-9]" out || fail "$name: no error names a place"
    cp whole.xml "$file"
  done <<'CASES'
toast.xml bag $d
status_value.xml main_screen s/name="V"/name="W"/
explore_menu.xml first_day 0,/<use file="[^"]*"/s//<use/
battle.xml fight s/component="[A-Za-z]+/component="NoSuchThing/
CASES
}

"$2"
