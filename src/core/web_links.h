#pragma once
// Links that other programs open: maps and payment apps.
#include <QString>

QString formText(const QString &text);              // as a link's query carries it: "Caf%C3%A9+%26+Co"
QString mapsSearchLink(const QString &query);       // of a formText, or of coordinates
QString mapsRouteLink(const QString &coordinates);  // by two-wheeler, from where the person is
