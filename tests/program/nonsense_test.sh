#!/usr/bin/env bash
# Plays the online scripts with one reply replaced by nonsense, until every request that they send
# has had each kind. The script may then fail; the game must not crash, and no callback may trip
# over a missing part. Without LONG_TESTS only one script is played.
# Usage: nonsense_test.sh LUMVAEL [SCRIPT...]
set -u
game=$1
shift
folder=$(cd "$(dirname "$0")/../play/online" && pwd)
jobs=$(nproc)
if (($#)); then scripts=("$@")
elif [ -n "${LONG_TESTS:-}" ]; then scripts=("$folder"/*.play)
else scripts=("$folder/chores.play") jobs=3; fi
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
export game work SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy

# Plays SCRIPT with nonsense of KIND in reply to the request ID, and prints the output.
play() {
  local run status
  run=$(mktemp -d -p "$work")
  sed "0,/^enter .*/s//&\nserver fault nonsense $2 $3/" "$1" >"$run/script.play"
  "$game" --run "$run/script.play" --seed 1 --data "$run/data" --fresh >"$run/out" 2>&1
  status=$?
  cat "$run/out"
  rm -rf "$run"
  return $status
}

# Prints "ID MILLISECONDS SCRIPT" for each request of SCRIPT. No request has the id -1.
list_requests() {
  local start out
  start=$(date +%s%3N)
  out=$(play "$1" -1 0)
  grep -oP 'no nonsense in reply to \K\d+' <<<"$out" | sed "s|\$| $(($(date +%s%3N) - start)) $1|"
}

# Takes a line of `list_requests`, and tries each kind of nonsense on that request.
try_request() {
  local id script kind out status result=0
  read -r id _ script <<<"$1"
  for kind in 0 1 2 3 4 5; do
    out=$(play "$script" "$id" $kind)
    status=$?
    if ((status > 2)) || ! grep -q ": nonsense in reply to $id\$" <<<"$out" ||
      grep -E 'member of none|: index |Sanitizer|runtime error' <<<"$out"; then
      echo "FAILED: $script, request $id, kind $kind, status $status"
      result=1
    fi
  done
  return $result
}

export -f play list_requests try_request
for_each_line() { xargs -d '\n' -n 1 -P "$jobs" bash -c "$1 \"\$1\"" -; }

# Each request is tried in the quickest script that sends it.
grep -l '^enter ' "${scripts[@]}" | xargs -d '\n' grep -L '^realtime' |
  for_each_line list_requests | sort -k1,1n -k2,2n | awk '!seen[$1]++' >"$work/requests"
echo "requests: $(cut -d ' ' -f 1 "$work/requests" | xargs)"
[ -s "$work/requests" ] && for_each_line try_request <"$work/requests"
