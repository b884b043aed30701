#!/usr/bin/env bash
# Monkeys in the online world: see src/script/roam_words.cpp. An error line, a screen that can't be
# left or a failed mirror check fails the test. Each seed plays two kinds of game:
#  - two monkeys with means share a server for some days;
#  - an online script is broken off at some line, where a monkey takes over and a second one joins.
#    So they get into windows that random taps would hardly find.
# Without LONG_TESTS one seed is played, briefly; with it fifty.
# Usage: [VISITS=5] [TAKEOVERS=3] monkey_test.sh LUMVAEL [SEED...]
set -u
game=$1
shift
folder=$(cd "$(dirname "$0")/../play/online" && pwd)
visits=${VISITS:-5} takeovers=${TAKEOVERS:-3}
if (($#)); then seeds=("$@")
elif [ -n "${LONG_TESTS:-}" ]; then seeds=({1..50})
else seeds=(1) visits=1 takeovers=0; fi
# Several seeds are played side by side, each by a run of its own.
if ((${#seeds[@]} > 1)); then
  printf '%s\n' "${seeds[@]}" | xargs -n 1 -P "$(nproc)" "$0" "$game"
  exit
fi
seed=${seeds[0]}
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
export SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy

# Prints the lines that bring NAME into the world, with means that depend on NUMBER.
arrival() {
  local experience=(1 3000 20000 150000) number=$2 gift
  echo "enter $1"
  echo "home"
  for gift in "炼体经验 ${experience[number % 4]}" "修真经验 ${experience[number % 4]}" \
    "灵石 50000" "仙玉 3000" "铜钱 900000" "奇缘石 5" "虚空石 5" "换骨丹 5" "长气精魄 9" \
    "一阶木灵石 30" "二阶灵玉 5" "铜矿 50" "灵草 20" "灵草种子 5" "顺手一砖 2" "热茶 20"; do
    echo "server give $gift"
  done
}

shared_days() {
  local seed=$1 pauses=(20m 3h 9h 26h 4d) visit
  arrival 青禾 "$seed"
  arrival 白石 $((seed / 2 + 1)) | sed 's/^/as 乙 /'
  for ((visit = 0; visit < visits; ++visit)); do
    echo "roam 2 $((seed * 100 + visit))"
    echo "as 乙 roam 2 $((seed * 100 + visit + 50))"
    echo "server pass ${pauses[(seed + visit) % 5]}"
  done
}

# Scripts that break the connection or the server on purpose, or push what the server doesn't have,
# are no place to start from.
mapfile -t scripts < <(grep -l '^enter ' "$folder"/*.play |
  xargs -d '\n' grep -LE '^(realtime|errors allowed|server (fault|stop|kill|push)|gate|identity)')

# Prints SCRIPT up to a tap outside its blocks, chosen by NUMBER, and the monkeys' lines.
takeover() {
  local cuts
  mapfile -t cuts < <(awk '/^ *(repeat|if|until) /{++depth} /^ *end$/{--depth} /^enter /{entered = 1}
    /^leave/{entered = 0} entered && !depth && /^(tap|beside|meet) /{print NR}' "$1")
  ((${#cuts[@]})) && head -n "${cuts[$2 * 7919 % ${#cuts[@]}]}" "$1" || return
  echo "roam 2 $2"
  arrival 闲云 "$2" | sed 's/^/as 戊 /'
  echo "as 戊 roam 1 $2"
  echo "server pass 26h"
  echo "roam 1 $(($2 + 1))"
}

status=0
# Plays $work/monkeys.play with SEED; NAME is for the report.
play() {
  "$game" --run "$work/monkeys.play" --seed "$1" --data "$work/data" --fresh >"$work/out" 2>&1 && return
  echo "FAILED: $2"
  grep -E '^ERROR|\.play:[0-9]|^  ' "$work/out" | head -n 120
  status=1
}

shared_days "$seed" >"$work/monkeys.play"
play "$seed" "seed $seed"
for ((number = seed * takeovers; number < (seed + 1) * takeovers; ++number)); do
  script=${scripts[number % ${#scripts[@]}]}
  # The scripts are written for the seed 1.
  takeover "$script" $number >"$work/monkeys.play" && play 1 "seed $seed, from $script"
done
exit $status
