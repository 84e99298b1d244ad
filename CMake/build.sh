# Sourced by ./analyze and ./test: installs what the machine lacks, then builds. Expects $root, the project's folder.
set -euo pipefail

packages="g++ cmake ninja-build ccache pkg-config
    libleptonica-dev zlib1g-dev libicu-dev libfreetype-dev fonts-liberation libgtest-dev libbenchmark-dev"

install_missing_packages() {
    local missing=() package
    for package in $packages; do
        dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return
    echo "Installing Debian packages: ${missing[*]}" >&2
    local as_root=()
    [ "$(id -u)" -eq 0 ] || as_root=(sudo)
    "${as_root[@]}" apt-get update -qq >/dev/null
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qq -y --no-install-recommends "${missing[@]}" >/dev/null
}

# build [TARGET]: quiet unless there is something to tell.
build() {
    install_missing_packages
    cd "$root"
    local log
    log=$(mktemp)
    if [ ! -f build/release/build.ninja ] && ! cmake --preset release >"$log" 2>&1; then
        cat "$log" >&2
        exit 1
    fi
    cmake --build --preset release --target "${1:-all}" -- -n | grep -q 'no work to do' || echo "Building ..." >&2
    if ! cmake --build --preset release --target "${1:-all}" >"$log" 2>&1; then
        cat "$log" >&2
        exit 1
    fi
    rm -f "$log"
    cd - >/dev/null
}
