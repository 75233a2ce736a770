# For ./play and ./test: installs what is missing, then configures and builds one preset: prepare PRESET TARGET...
packages="clang-19 mold ccache cmake ninja-build pkg-config python3
    libsdl2-dev libsdl2-image-dev libsdl2-mixer-dev libfreetype-dev libgles-dev libgl1-mesa-dri
    libminizip-dev zlib1g-dev libpugixml-dev rapidjson-dev librsvg2-2 fonts-lxgw-wenkai"

install_missing() {
    local missing="" package
    local installed=" $(dpkg-query -W -f '${db:Status-Abbrev}${Package} ' 2>/dev/null) "
    for package in $packages; do
        case "$installed" in *" ii $package "*) ;; *) missing="$missing $package" ;; esac
    done
    [ -n "$missing" ] || return 0
    echo "Installing$missing"
    local root=""
    [ "$(id -u)" = 0 ] || root=sudo
    $root apt-get update -qq
    DEBIAN_FRONTEND=noninteractive $root apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

prepare() {
    local preset=$1
    shift
    install_missing
    # A build folder that was copied or moved together with the sources still names the old ones, and one from
    # before the presets changed still has their old options, however often it was built since.
    local sources
    sources=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null || true)
    if ! [ "$sources" -ef . ] || ! cmp -s CMakePresets.json "build/$preset/presets.json"; then
        cmake --fresh --preset "$preset"
        cp CMakePresets.json "build/$preset/presets.json"
    fi
    # Precompiled headers hold the system's, and an upgrade puts other ones there without making them look new.
    local system
    system=$(dpkg-query -W '*-dev' clang-19 | grep '[[:graph:]]$')  # without those that others only mention
    if [ "$system" != "$(cat "build/$preset/system.txt" 2>/dev/null)" ]; then
        find "build/$preset" -name '*.pch' -delete
        echo "$system" >"build/$preset/system.txt"
    fi
    cmake --build --preset "$preset" --target "$@"
}
