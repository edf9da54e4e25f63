#pragma once
// The tables of the till's file, and how files of earlier versions are brought up to date.
#include <SQLiteCpp/SQLiteCpp.h>

// Creates or upgrades everything in one transaction with the version number: a crash on the way changes nothing.
void prepareSchema(SQLite::Database &database, int version);

// The documents' table alone. The cloud account keeps its own in the same form, so the same functions work on both.
void createDocs(SQLite::Database &database);
