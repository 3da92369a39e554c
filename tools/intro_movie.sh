#!/usr/bin/env bash
# Makes the title's movie anew from the title's pictures. Needs the packages ffmpeg and librsvg2-bin.
set -euo pipefail
title=$(dirname "$0")/../content/builtin/Title
work=$(mktemp -d)
trap 'rm -r "$work"' EXIT

rsvg-convert -h 480 "$title/TitleBackground.svg" -o "$work/land.png"
rsvg-convert -w 560 "$title/Logo.svg" -o "$work/logo.png"
for i in 1 2 3 4; do rsvg-convert -h 470 "$title/Hero_$i.svg" -o "$work/hero$i.png"; done

# Passes by from second $1 on, from the right (1) or the left (-1).
passes() {
  local from=$1 to in out
  to=$(bc <<<"$from+1.9")
  in="if(lt(t,$from+0.4),pow(($from+0.4-t)/0.4,2)*W,0)"
  out="if(gt(t,$to-0.35),pow((t-$to+0.35)/0.35,2)*W,0)"
  echo "overlay=x='W/2-w/2+$2*($in-$out)':y='H-h+10*sin(3*t)+10':enable='between(t,$from,$to)'"
}

pictures=()
for name in land hero1 hero2 hero3 hero4 logo; do
  pictures+=(-loop 1 -framerate 24 -t 12 -i "$work/$name.png")
done
ffmpeg -y -loglevel error "${pictures[@]}" -filter_complex "
  [0]crop=854:480:x='(iw-854)*t/12':y=0,fade=in:0:24[land];
  [land][1]$(passes 1.0 1)[a];[a][2]$(passes 2.9 -1)[b];[b][3]$(passes 4.8 1)[c];[c][4]$(passes 6.7 -1)[d];
  [5]format=rgba,fade=in:st=8.8:d=0.8:alpha=1[logo];
  [d][logo]overlay=x='(W-w)/2':y='(H-h)/2-6*sin(2*t)':enable='gte(t,8.8)',fade=out:st=11.4:d=0.6,format=yuv420p
" -t 12 -c:v libtheora -q:v 4 "$title/intro_movie.ogv"
