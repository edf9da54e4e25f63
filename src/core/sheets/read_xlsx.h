#pragma once
// Reads the tables that people keep in spreadsheets. They pick the files themselves, so nothing in one is trusted: whatever
// it holds, reading ends within seconds and takes little memory.
#include <QStringList>
#include <stdexcept>

struct NotXlsx : std::runtime_error {      // damaged, or no workbook at all
    NotXlsx() : std::runtime_error("not-xlsx") {}
};

// The first sheet's cells as people see them there, trimmed. Rows without any text are left out. A date is the number that
// the file has for it. Throws NotXlsx.
QList<QStringList> readXlsxTable(const QByteArray &workbook);
