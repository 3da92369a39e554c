#!/usr/bin/env bash
# Records the short movie of a skill: tools/skill_movie.sh Quenra_Capstan
# Plays the script of that name in tools/movies/, and from its end on cuts the hero out of the game's pictures.
# Needs the game as ./play builds it, and the package ffmpeg.
set -euo pipefail
here=$(cd "$(dirname "$0")" && pwd)
game=${PLAY:-$here/../play}
seconds=${2:-4}
pictures=$((seconds * 20))
work=$(mktemp -d)
trap 'rm -r "$work"' EXIT

{
  cat "$here/movies/$1.play"
  for ((i = 0; i < pictures; ++i)); do
    printf 'shot %s/%03d.png\nwait 0.05\n' "$work" "$i"
  done
} >"$work/movie.play"
"$game" --headless --fast --size 1920x1080 --script "$work/movie.play"
ffmpeg -y -loglevel error -framerate 20 -i "$work/%03d.png" \
  -vf "crop=960:408:480:404,scale=640:272,format=yuv420p" -c:v libtheora -q:v 4 \
  "$here/../content/movie/Skill/$1.ogv"
