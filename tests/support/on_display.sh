#!/bin/sh
# Runs a test program on a display of its own, with a window manager, so that focus, popups and real keys are tried:
#     tests/support/on_display.sh build/test/bin/test_platform --gtest_filter='Focus.*:Mouse.*'
# QT_SCALE_FACTOR=2 before it runs them at 200 percent.
export LSAN_OPTIONS="suppressions=$(dirname "$0")/leaks_of_others.txt:print_suppressions=0"
# The quick way to note who allocates ends inside Qt, before the library that leaks.
export ASAN_OPTIONS="${ASAN_OPTIONS:+$ASAN_OPTIONS:}fast_unwind_on_malloc=0"
scale=${QT_SCALE_FACTOR:-1}
exec xvfb-run --auto-servernum --server-num="${FIRST_DISPLAY:-99}" --server-args="-screen 0 $((1280 * scale))x$((1024 * scale))x24" sh -c '
    # A window that is shown while the manager still starts is never managed.
    ready=$(mktemp -u)
    openbox --startup "touch $ready" 2>/dev/null &
    manager=$!
    until [ -e "$ready" ]; do kill -0 $manager || exit; sleep 0.1; done
    rm "$ready"
    QT_QPA_PLATFORM=xcb "$@"
    result=$?
    kill $manager
    exit $result' display "$@"
