#!/usr/bin/env bash
# Plays the online scripts again and again, each time with one reply replaced by nonsense, until
# every request that they send has had each kind. The script may then fail; the game must not crash,
# and no callback may trip over a missing part. Without LONG_TESTS only one script is played.
# Usage: nonsense_test.sh LUMVAEL [SCRIPT...]
set -u
game=$1
shift
folder=$(cd "$(dirname "$0")/../play/online" && pwd)
if (($#)); then scripts=("$@")
elif [ -n "${LONG_TESTS:-}" ]; then scripts=("$folder"/*.play)
else scripts=("$folder/chores.play"); fi
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
export SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy

# Plays SCRIPT with the fault ORDINAL KIND, and prints the id of the request that met it.
play() {
  # A fault ends with its connection, so a descendant's script gets it after the change of port.
  local after='^enter .*'
  ! grep -q '^port son' "$1" || after='^port son'
  sed "0,/$after/s//&\nserver fault nonsense $2 $3/" "$1" >"$work/script.play"
  "$game" --run "$work/script.play" --seed 1 --data "$work/data" --fresh >"$work/out" 2>&1
  local status=$? id
  id=$(grep -rhoPm1 'nonsense in reply to \K\d+' "$work/out" "$work/data" | head -1)
  if ((status > 2)) || grep -qE 'member of none|: index |Sanitizer|runtime error' "$work/out"; then
    { echo "FAILED: $1, request $id, kind $3, status $status"; tail -5 "$work/out"; } >>"$work/failed"
  fi
  echo "$id"
}

declare -A tried=()
for script in "${scripts[@]}"; do
  grep -q '^enter ' "$script" && ! grep -q '^realtime' "$script" || continue
  for ((ordinal = 1; ; ++ordinal)); do
    id=$(play "$script" $ordinal 0)
    [ -n "$id" ] || break
    [ -z "${tried[$id]:-}" ] || continue
    tried[$id]=1
    for kind in 1 2 3 4 5; do play "$script" $ordinal $kind >/dev/null; done
  done
done
echo "requests tried: ${!tried[*]}"
((${#tried[@]})) && ! cat "$work/failed" 2>/dev/null
