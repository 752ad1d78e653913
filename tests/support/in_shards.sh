#!/bin/sh
# Runs all tests of a program on all cores, and shows what failed:
#     tests/support/in_shards.sh build/test/bin/test_library_grid
export GTEST_TOTAL_SHARDS="$(nproc)" GTEST_BRIEF=1
seq 0 "$((GTEST_TOTAL_SHARDS - 1))" | xargs -P 0 -I {} env GTEST_SHARD_INDEX={} "$@"
