# shellcheck shell=bash
# Shared by ./play, ./test and ./bench: installs missing packages, builds, packs the content.
# It tells what it does on standard error: standard output belongs to what is started afterwards.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

say() { echo "$*" >&2; }

if [[ $root == *[][]* ]]; then
  say "Please move this folder: CMake finds no files below a path with [ or ] in it."
  exit 1
fi

# Runs a command quietly where nobody watches, and shows all it said when it fails.
quietly() {
  if [ -t 2 ]; then
    "$@" >&2 && return
  else
    local log
    log=$(mktemp)
    "$@" >"$log" 2>&1 && rm "$log" && return
    cut -c1-300 "$log" >&2  # whole linker commands help nobody
    rm "$log"
  fi
  say "This failed: $*"
  exit 1
}

installMissingPackages() {
  if ! command -v apt-get dpkg-query >/dev/null; then
    say "There is no apt here, so nothing gets installed. The build needs what these Debian packages hold:"
    say "$(xargs <"$root/tools/packages.txt")"
    return
  fi
  local missing
  missing=$(comm -23 <(sort "$root/tools/packages.txt") <(
    xargs dpkg-query -W -f='${db:Status-Status} ${Package}\n' <"$root/tools/packages.txt" 2>/dev/null |
      sed -n 's/^installed //p' | sort))
  [ -n "$missing" ] || return 0

  local asRoot=()
  if [ "$(id -u)" != 0 ]; then
    if ! command -v sudo >/dev/null; then
      say "These packages are missing, and only root can install them: $(xargs <<<"$missing")"
      exit 1
    fi
    asRoot=(sudo)
    [ -t 0 ] || asRoot+=(-n)
  fi
  say "Installing missing packages: $(xargs <<<"$missing")"
  local apt=("${asRoot[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -q -o DPkg::Lock::Timeout=300)
  quietly "${apt[@]}" update
  # shellcheck disable=SC2086
  quietly "${apt[@]}" install -y --no-install-recommends $missing
}

# Lists the files that somebody works on, so that tools/batches.cmake has them compiled alone: those that aren't
# committed. They stay listed until there are many, since whoever committed a file may soon go on with it.
noteEdited() {
  local list="build/$1/edited.txt" most=20 changed new
  changed=$(git ls-files --modified --others --exclude-standard 'src/*.cpp' 'tests/*.cpp' 2>/dev/null) || return 0
  [ -n "$changed" ] || return 0
  new=$(grep -vxFf "$list" <<<"$changed") || return 0
  (($(wc -l <<<"$changed") <= most)) || return 0  # nobody works on so many: their batches are faster
  if (($(wc -l <"$list") + $(wc -l <<<"$new") > most)); then echo "$changed" >"$list"; else echo "$new" >>"$list"; fi
}

# build PRESET TARGET...
build() {
  local preset=$1
  shift
  [ -f "$root/build/$preset/build.ninja" ] || say "Building ($preset). The first time takes some minutes."
  (
    cd "$root"
    [ -f "build/$preset/build.ninja" ] || quietly cmake --preset "$preset"
    noteEdited "$preset"
    quietly cmake --build --preset "$preset" --target "$@"
  )
}
