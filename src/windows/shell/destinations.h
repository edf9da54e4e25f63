#pragma once
// Where a person can go in the program: the entries of the navigation pane and of the settings. Each appears when the
// person has the right and its page is part of this build.
#include "features/account/account.h"
#include <QUrl>

struct Destination {
    QString id, label, icon;   // icon: a name from Icons
    QString page;              // the type of its first page
    QString group;             // a heading; "footer" stands at the foot of the pane
    bool operator==(const Destination &) const = default;
};
std::vector<Destination> destinationsFor(const Restaurant &restaurant);
std::vector<Destination> settingsEntriesFor(const Restaurant &restaurant);

// The file of a page; empty when there is none of that name.
QUrl pageNamed(const QString &name);

QString roleLabel(const QString &role);
