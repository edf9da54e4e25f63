#!/bin/bash
# Every folder includes only what stands before it in this list. A new folder takes its place here.
# Usage: folder_order.sh SOURCE-FOLDER
order=(core runner platform
    features/{desktop,media,menu,staff,settings,data,account,billing,orders,loyalty,money,inventory,purchases,customers,tables}
    features/{website,feedback,offers,delivery,kitchen,reports,exports,growth,auth,security,onboarding,support,outlets,shop}
    features/{printing,hardware,updates,day,lan,home,selling,setup}
    pages windows touch app)
cd "$1" && grep -rn --include='*.h' --include='*.cpp' '^#include "' . | awk -v order="${order[*]}" '
    function room(path) { return path ~ /^features\// ? substr(path, 1, index(substr(path, 10), "/") + 8) : substr(path, 1, index(path, "/") - 1) }
    BEGIN { n = split(order, all, " "); for (i = 1; i <= n; ++i) place[all[i]] = i }
    { split($0, quoted, "\""); file = substr($0, 3); from = room(file); to = room(quoted[2]) }
    !(from in place) { print from " has no place in the order"; bad = 1; exit }
    to in place && place[to] > place[from] { print file; bad = 1 }
    END { exit bad }'
