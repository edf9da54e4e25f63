#pragma once
#include <QString>

// What comes out of the printers: bills, KOTs and tokens on both widths of paper. Warns of each that is not as it should be.
void drawSlips(const QString &folder);
