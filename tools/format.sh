#!/usr/bin/env bash
# Formats the C++ sources; with --check it only names the files that aren't formatted.
set -e
cd "$(dirname "$(readlink -f "$0")")/.."
# Other versions lay the same code out differently.
if ! command -v clang-format-14 >/dev/null; then
  echo "clang-format-14 isn't installed: nothing was formatted or checked." >&2
  exit 77
fi
[ "${1-}" = --check ] && mode="--dry-run --Werror --ferror-limit=1" || mode=-i
find src server tests bench tools -name '*.cpp' -o -name '*.h' 2>/dev/null |
  xargs -P"$(nproc)" -n40 clang-format-14 $mode
