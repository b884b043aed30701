#!/usr/bin/env bash
# A hasty player: Esc does what the button of a window does, and a double click no more than a click.
# So the scripts of the game pass as well when --hasty plays them. Without LONG_TESTS a few are
# played, with it all.
# Usage: hasty_test.sh LUMVAEL [SCRIPT...]
set -u
game=$1
shift
folder=$(cd "$(dirname "$0")/../play" && pwd)
jobs=1
if (($#)); then scripts=("$@")
elif [ -n "${LONG_TESTS:-}" ]; then
  # Some want to see what shows for a few frames only.
  mapfile -t scripts < <(grep -L '^see 正在' "$folder"/{story,online}/*.play)
  jobs=$(nproc)
else scripts=("$folder"/{story/main_screen,story/shop,online/crafts,online/status_panel}.play); fi
export game SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy

play() {
  local out
  out=$("$game" --run "$1" --seed 1 --hasty 2>&1) && return
  echo "FAILED: $1"
  grep -E '^ERROR|\.play:[0-9]|^  ' <<<"$out" | head -n 120
  return 1
}
export -f play
printf '%s\n' "${scripts[@]}" | xargs -d '\n' -n 1 -P "$jobs" bash -c 'play "$1"' -
