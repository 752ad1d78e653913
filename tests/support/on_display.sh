#!/bin/sh
# Runs a test program on a display of its own, with a window manager, so that focus, popups and real keys are tried:
#     tests/support/on_display.sh build/test/bin/test_platform --gtest_filter='Focus.*:Mouse.*'
exec xvfb-run --auto-servernum --server-args="-screen 0 1280x1024x24" sh -c '
    openbox 2>/dev/null &
    manager=$!
    until xprop -root _NET_SUPPORTING_WM_CHECK | grep -q window; do sleep 0.1; done
    QT_QPA_PLATFORM=xcb "$@"
    result=$?
    kill $manager
    exit $result' display "$@"
