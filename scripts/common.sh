# What ./run and ./test share: where the project lies, the packages it needs, and the build.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd -P)
if [ -z "${XDG_RUNTIME_DIR:-}" ]; then                 # Qt would take the same folder, but complain first
    export XDG_RUNTIME_DIR="${TMPDIR:-/tmp}/runtime-$(id -un)"
    mkdir -p -m 700 "$XDG_RUNTIME_DIR"
fi

stop() {
    printf '%s\n' "$*" >&2
    exit 1
}

# quietly WHAT COMMAND…: its output is shown only if it fails.
quietly() {
    local what=$1 log
    shift
    log=$(mktemp)
    if ! "$@" > "$log" 2>&1; then
        tail -n 60 "$log" >&2
        rm -f "$log"
        stop "$what failed: see above."
    fi
    rm -f "$log"
}

install_packages() {
    local wanted missing as_root=()
    wanted=$(grep -v '^#' "$root/scripts/packages.txt" | sort)
    missing=$(comm -23 <(echo "$wanted") <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2> /dev/null | sed -n 's/^installed //p' | sort -u))
    [ -n "$missing" ] || return 0
    command -v apt-get > /dev/null || stop "Tillora is built on Debian 12. This system has no apt-get to install:" $missing
    if [ "$EUID" != 0 ]; then
        command -v sudo > /dev/null || stop "Run this once as root, or install sudo. Packages are missing:" $missing
        as_root=(sudo)
    fi
    echo "Installing packages:" $missing
    local apt=("${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -q -o DPkg::Lock::Timeout=300)
    quietly "Reading the list of packages" "${apt[@]}" update
    quietly "Installing packages" "${apt[@]}" install -y --no-install-recommends $missing
}

# build PRESET [TARGET…]
build() {
    local preset=$1 cache="$root/build/$1/CMakeCache.txt"
    shift
    cd "$root"
    if ! [ -f "build/$preset/build.ninja" ] || ! grep -qxF "CMAKE_HOME_DIRECTORY:INTERNAL=$root" "$cache"; then   # new, or moved
        quietly "Setting up the build" cmake --fresh --preset "$preset"
    fi
    cmake --build --preset "$preset" ${1:+--target "$@"} 2>&1 | one_line || stop "The build failed: see above."
    cd "$OLDPWD"
}

# Only warnings and errors of a build; its progress on a single line of the terminal, which is gone at the end.
one_line() {
    local width=0
    [ ! -t 1 ] || width=$(tput cols 2> /dev/null || echo 80)
    awk -v width="$width" '
        function clear() { if (width) printf "\r\033[K" }
        /^\[[0-9]+\/[0-9]+\]/ { if (width) { clear(); printf "%s", substr($0, 1, width - 1); fflush() }; next }
        /^-- |^ninja: no work to do/ { next }
        { clear(); print }
        END { clear() }'
}
