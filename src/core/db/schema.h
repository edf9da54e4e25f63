#pragma once
// The tables of the till's file, and how files of earlier versions are brought up to date.
#include <SQLiteCpp/SQLiteCpp.h>

// Creates or upgrades everything in one transaction with the version number: a crash on the way changes nothing.
void prepareSchema(SQLite::Database &database, int version);
