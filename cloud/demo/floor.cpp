/*
 * Turns a short list of sections and seat counts into the floor plan's JSON, with sections under s
 * and tables under t.
 */
#include "cloud/demo/demo.h"

namespace cloud {

namespace {

struct Section {
    const char *id, *name, *tablePrefix;
    std::vector<int> seats;   // of each table
};

const Section sections[] = {
    {"HALL", "Main hall", "T", {2, 2, 4, 4, 4, 4, 4, 6, 6, 8}},
    {"FAMILY", "Family room", "F", {4, 4, 6, 6, 8, 10}},
    {"TERRACE", "Terrace", "R", {2, 2, 4, 4}},
};

}

JsonObject demoFloor()
{
    JsonObject named, tables;
    for (const Section &section : sections) {
        JsonObject &entry = named[section.id].emplace_object();
        entry["n"] = section.name;
        // The distance from the array's start: 0, 1 and 2 in the order above.
        putWhole(entry, "o", &section - sections);
        for (size_t i = 1; i <= section.seats.size(); ++i) {
            // Numbers start at 1 in each section, so prefixes must differ or keys would clash. The
            // hall's first table is T1, stored under TBT1, with seats[0] = 2.
            const std::string name = section.tablePrefix + std::to_string(i);
            tables["TB" + name] = {{"n", name}, {"s", section.id}, {"c", section.seats[i - 1]}};
        }
    }
    return {{"s", std::move(named)}, {"t", std::move(tables)}};
}

}
