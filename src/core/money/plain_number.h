#pragma once
#include <QString>

// A typed number without commas: those of thousands go, and in 2,5 it is a point.
QString plainNumber(QString typed);
