#!/usr/bin/env bash
# Plays the scripts that open the windows, measures a drawn frame wherever one says `tidy`, and lists
# the slowest. 95 of 100 frames should take under 8 ms.
# Usage: bench/windows.sh [LUMVAEL [SCRIPT...]]
root=$(dirname "$(readlink -f "$0")")/..
game=${1:-$root/build/release/lumvael}
shift
if ((!$#)); then
  mapfile -t scripts < <(grep -l '^# all screens$' "$root"/tests/play/*/*.play)
  set -- "${scripts[@]}"
fi
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
for script in "$@"; do
  sizes=720x1280
  grep -q '^# wide window$' "$script" && sizes+=' 1280x800'
  awk -v name="$(basename "$script")" '$0 == "tidy" { $0 = "frames " name ":" NR } 1' "$script" \
    >"$work/script.play"
  for size in $sizes; do
    "$game" --run "$work/script.play" --seed 1 --size $size --data "$work/data" --fresh 2>&1 |
      sed -n "s/^frames .*/& $size/p"
  done
done | sort -k2 -rn | awk 'NR <= 15 { print } $2 >= 8 { ++slow } END { print NR " windows, " slow + 0 " of 8 ms or more" }'
