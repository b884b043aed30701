#!/usr/bin/env bash
# Runs both commands of the README in a fresh Debian of the named release: `try_debian.sh trixie`.
# Needs root and debootstrap, and tries the last commit. The system stays in FOLDER, if one is
# given; a second run there begins with a new copy of the game.
#   try_debian.sh RELEASE [FOLDER]
set -e
[ $# -ge 1 ] || { sed -n '2,5s/^# //p' "$0" >&2; exit 2; }
project=$(dirname "$(readlink -f "$0")")/..
system=${2:-$(mktemp -d)}
# Nothing of this machine is mounted there, so that deleting the folder deletes nothing else.
trap 'umount "$system/proc" 2>/dev/null; [ -n "$2" ] || rm -rf --one-file-system "$system"' EXIT

[ -e "$system/etc/debian_version" ] || debootstrap --variant=minbase "$1" "$system"
mount -t proc proc "$system/proc"
rm -rf "$system/root/lumvael"
mkdir "$system/root/lumvael"
git -C "$project" archive HEAD | tar -x -C "$system/root/lumvael"
echo 'see 剧情模式' >"$system/root/start.play"
chroot "$system" env -i HOME=/root PATH=/usr/sbin:/usr/bin:/sbin:/bin bash -ec '
  apt-get update -qq
  cd ~/lumvael
  ./play --run ~/start.play
  ./check'
echo "Both commands pass on $1."
