#!/usr/bin/env bash
# Two monkeys share a server: see src/script/roam_words.cpp. An error line, a screen that can't be
# left or a failed mirror check fails the test. Without LONG_TESTS one seed is played, for a short
# while; with it fifty.
# Usage: monkey_test.sh LUMVAEL [SEED...]
set -u
game=$1
shift
visits=6
if (($#)); then seeds=("$@")
elif [ -n "${LONG_TESTS:-}" ]; then seeds=({1..50})
else seeds=(1) visits=1; fi
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
export SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy

# Prints the lines that bring NAME into the world, with means that depend on NUMBER.
arrival() {
  local experience=(0 3000 20000 150000) number=$2
  echo "enter $1"
  echo "home"
  for gift in "炼体经验 ${experience[number % 4]}" "修真经验 ${experience[number % 4]}" \
    "灵石 50000" "仙玉 3000" "铜钱 900000" "奇缘石 5" "换骨丹 5" "长气精魄 9" \
    "一阶木灵石 30" "一阶水灵石 30" "二阶灵玉 5"; do
    [[ $gift == *" 0" ]] || echo "server give $gift"
  done
  ((number % 3)) || echo "server descend"
}

script_for() {
  local seed=$1 pauses=(20m 3h 9h 26h 4d)
  arrival 青禾 "$seed"
  arrival 白石 $((seed / 2 + 1)) | sed 's/^/as 乙 /'
  for ((visit = 0; visit < visits; ++visit)); do
    echo "roam 3 $((seed * 100 + visit))"
    echo "as 乙 home"
    echo "as 乙 roam 3 $((seed * 100 + visit + 50))"
    echo "server pass ${pauses[(seed + visit) % 5]}"
    echo "wait 2"
    echo "home"
  done
}

status=0
for seed in "${seeds[@]}"; do
  script_for "$seed" >"$work/monkeys.play"
  "$game" --run "$work/monkeys.play" --seed "$seed" --data "$work/data" --fresh >"$work/out" 2>&1 && continue
  echo "FAILED: seed $seed"
  grep -E '^error|\.play:[0-9]|^  ' "$work/out" | head -n 120
  status=1
done
exit $status
