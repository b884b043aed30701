#!/usr/bin/env bash
# Tries the game and its server as two programs. Usage: server_test.sh LUMVAEL CASE
set -u
game=$1
server=$(dirname "$game")/lumvael-server
root=$(cd "$(dirname "$0")/../.." && pwd)
work=$(mktemp -d)
trap 'kill $(jobs -p) 2>/dev/null; rm -rf "$work"' EXIT
export XDG_DATA_HOME=$work/home TMPDIR=$work SDL_VIDEODRIVER=dummy
cd "$work" || exit 1

fail() {
  echo "FAILED: $*"
  cat out 2>/dev/null
  exit 1
}
# Plays the lines of the input.
play() { cat >script.play && "$game" --run script.play --data data "$@" >out 2>&1; }
within_a_minute() {
  for _ in $(seq 600); do "$@" && return || sleep 0.1; done
  return 1
}
has_ended() { [[ $(cat "/proc/$1/stat" 2>/dev/null) != *") "[^Z]* ]]; }

# A copy of the game with assets of its own beside it, and without a server.
use_copy() {
  mkdir -p copy/assets && ln -s "$root"/assets/* copy/assets/ && rm -f copy/assets/deployment.json
  ln "$game" copy/ 2>/dev/null || cp "$game" copy/
  game=$work/copy/$(basename "$game")
}

friends() {
  "$server" --data world --port 0 >ready &
  within_a_minute grep -qs listening ready || fail "the server doesn't come up"
  use_copy
  cp world/players.json copy/assets/deployment.json
  play <"$root/tests/play/server/friends.play" || fail "two games"
  [ ! -e data/server ] || fail "the game has started a server of its own"
  kill -TERM $!
  wait $! || fail "SIGTERM doesn't end it cleanly"
  ! grep -rq secret青禾 world data || fail "a password is stored in the clear"
}

# Starts a world with the given options, and expects it to be refused with this text.
refuses() {
  local text=$1
  shift
  "$server" --data world "$@" >out 2>&1 && fail "it starts with $*"
  grep -q -- "$text" out || fail "$* isn't refused with: $text"
}

hosting() {
  refuses "it takes a name" --host http://friends.example
  refuses "numeric address" --listen friends.example
  refuses "address of this machine" --listen 192.0.2.1
  "$server" --data world --port 0 --host friends.example >ready &
  within_a_minute grep -qs listening ready || fail "the server doesn't come up"
  refuses "another server is running this world"
  port=$(sed 's/.*http=\([0-9]*\).*/\1/' ready)
  "$server" --data second --port "$port" >out 2>&1 && fail "two servers on one port"
  grep -q "uses port $port" out || fail "it doesn't name the port"
  kill -HUP $!
  wait $! || fail "SIGHUP doesn't end it cleanly"
  [ ! -e world/world.sqlite-wal ] || fail "a clean end leaves a log of the database"

  rm ready
  echo "the last run" >world/log.txt
  nohup "$server" --data world --port 0 >ready 2>/dev/null &
  within_a_minute grep -qs listening ready || fail "the server doesn't come up again"
  grep -q '"friends.example:' world/players.json || fail "the address of the players is lost"
  grep -q "the last run" world/log.txt.1 || fail "the last run's log is lost"
  kill -HUP $!
  sleep 0.5
  ! has_ended $! || fail "nohup doesn't keep it from SIGHUP"
}

ends_with_its_game() {
  printf 'see 剧情模式\nwait 1\ntap 剧情模式\nsee 跳过\n' | play || fail "the story"
  [ ! -e data/server ] || fail "the story has started a server"

  printf 'realtime\ntap 联机世界\ntap 继续\nwait 300\n' >script.play
  "$game" --run script.play --data data >out 2>&1 &
  within_a_minute test -e data/server/log.txt || fail "no server starts"
  read -r child _ <"/proc/$!/task/$!/children"
  [ -n "$child" ] || fail "the server isn't the game's child"
  kill -KILL $!
  within_a_minute has_ended "$child" || fail "the server outlives its killed game"
}

cannot_start() {
  use_copy
  printf 'tap 联机世界\ntap 继续\nsee 本机服务器没能启动\nnot 登录历史\n' | play || fail "no toast"
}

# A folder with one file stands in for the server of the version check.
version_check() {
  mkdir site && echo '{"version":99999,"title":"有新版本了"}' >site/qox_version
  python3 -u -m http.server --bind 127.0.0.1 --directory site 0 >ready 2>/dev/null &
  within_a_minute grep -qs 'port [0-9]' ready || fail "the web server doesn't come up"
  LUMVAEL_SERVER=127.0.0.1:$(sed -n 's/.* port \([0-9]*\).*/\1/p' ready)
  export LUMVAEL_SERVER
  for size in 1080x2400 768x1024; do
    printf 'see 有新版本了\ntidy\nwait 2\nnot 剧情模式\n' | play --size $size || fail "a newer version"
  done
  echo '{"version":1}' >site/qox_version
  echo 'see 剧情模式' | play || fail "an older version"
  rm site/qox_version
  printf 'see 服务器连接失败\ntidy\nnot 剧情模式\n' | play || fail "a failed check"
}

# Any picture stands in for a publisher's payment codes.
payment_pictures() {
  use_copy
  rm -f copy/assets/images && mkdir copy/assets/images
  for service in alipay wechat; do ln -s "$root/docs/game.png" "copy/assets/images/pay_$service.png"; done
  for size in 1080x2400 768x1024; do
    printf 'see 剧情模式\nopen ShowZanZhu\nnot 本游戏不收款\ntap 微信\ntidy\n' | play --size $size || fail "$size"
  done
}

# The word `give` books on the client alone.
mirror_finds_drift() {
  printf 'enter 青禾\ngive 灵石 3\n' | play && fail "the script passes"
  grep -q "count of 灵石: the client has" out || fail "it doesn't say what differs"
  printf 'enter 青禾\nas 乙 enter 白石\nas 乙 give 铜钱 1\n' | play && fail "a second game passes"
  grep -q "copper: the client has" out || fail "it doesn't say what differs in the second game"
}

"$2"
