#pragma once
// What guests can do on the restaurant's website and with the codes on its tables.
#include "core/json/json.h"

struct DiningTable;
struct Restaurant;

bool qrOn(const Restaurant &restaurant, std::string_view key);       // a switch of the settings' "qr"
std::optional<QString> googleReviewLink(const Restaurant &restaurant);
QString googleReviewLinkProblem(const QString &text);                // of what was typed, trimmed; empty: none

// A change of the floor by which the server gives the table's code a new key. The printed one is dead from then on.
JsonObject newQrKeyPatch(const DiningTable &table);
