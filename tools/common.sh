# Included by ./test and by most shell scripts in tools. The comment at a script's top is its documentation, which --help prints.
script=$(readlink -f "$0")
usage() { sed '1d; /^#/!Q; s/^# \?//' "$script"; }
refuse() { # MESSAGE: prints it and the usage, and exits. For wrong arguments
    { echo "$1" && usage; } >&2
    exit 2
}
case $1 in -h | --help) usage && exit ;; esac

# PRESET: configures build/PRESET if it is new, or if the project's folder was moved or copied, because the build files contain absolute paths.
# The caller must have locked build/PRESET.
configure() {
    local configured_for
    configured_for=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$1/CMakeCache.txt" 2>/dev/null)
    [ -f "build/$1/build.ninja" ] && [ "$configured_for" -ef . ] || cmake --fresh --preset "$1" >/dev/null
}
need_imagemagick() {
    for program in convert identify mogrify montage; do
        command -v $program >/dev/null || { echo "This needs ImageMagick, whose program $program is missing: apt-get install imagemagick" >&2; exit 1; }
    done
}
need_screens() { # NAME...: exits if $game can't open one of these. Sets all_screens
    local name
    mapfile -t all_screens < <($game --open '?' --headless 2>&1 | sed -n 's/^  //p')
    for name; do
        [[ " ${all_screens[*]} " = *" $name "* ]] || refuse "There is no screen or pop-up $name. These exist: ${all_screens[*]}"
    done
}
