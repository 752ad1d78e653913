#!/usr/bin/env bash
# Fails when the README or a page of docs/ shows C++ that no example has. Indents and empty lines don't count.
set -euo pipefail
cd "$(dirname "$0")/../.."

examples=$(sed 's/^ *//' examples/*/main.cpp | tr -s '\n')
quotes=0
while IFS= read -r -d $'\f' quote; do
    if [[ $examples != *"$quote"* ]]; then
        echo "No example has this:$quote"
        exit 1
    fi
    quotes=$((quotes + 1))
done < <(sed -n '/^```cpp$/,/^```$/ { s/^```cpp$//; s/^```$/\f/; s/^ *//; p }' README.md docs/*.md | tr -s '\n' | sed -z 's/\f\n/\f/g')
echo "$quotes quotes"
[ "$quotes" -gt 0 ]
