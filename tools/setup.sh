# What ./play and ./test share. Sourced, with $root set to the project's folder.

fail() {
    printf '%s\n' "$@" >&2
    exit 2
}

install_missing_packages() {
    if ! command -v dpkg-query >/dev/null; then
        echo "This is not Debian: see to the packages of tools/packages.txt yourself." >&2
        return
    fi
    local wanted missing
    wanted=$(grep -v '^#' "$root/tools/packages.txt" | sort -u)
    # shellcheck disable=SC2086
    missing=$(comm -23 <(echo "$wanted") \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2>/dev/null | sed -n 's/^installed //p' | sort -u) | xargs)
    [ -n "$missing" ] || return 0

    local as_root=()
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || fail "Packages are missing. As root, run:" "  apt-get install $missing"
        as_root=(sudo)
    fi
    echo "Installing $missing" >&2
    "${as_root[@]}" apt-get update -qq >&2
    # shellcheck disable=SC2086
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

# build PRESET [TARGET...]
build() {
    local preset=$1
    shift
    install_missing_packages
    # A project that has been moved needs its build files anew.
    if [ ! -f "$root/build/$preset/build.ninja" ] ||
        ! grep -qxF "CMAKE_HOME_DIRECTORY:INTERNAL=$root" "$root/build/$preset/CMakeCache.txt"; then
        cmake --fresh -S "$root" --preset "$preset" >/dev/null
    fi
    ninja -C "$root/build/$preset" "$@" >&2
}
