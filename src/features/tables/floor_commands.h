#pragma once
// How the floor is laid out: its sections and tables are added, named and taken away. Each command checks the floor as it is then, and
// throws ValidationException with the sentence to show; nothing is stored then. Each gives the id by which the server answers it.
#include "features/tables/floor.h"

// "T", "5" and "3" are T5, T6 and T7. No more names are made than can be told to be too many.
QStringList bulkTableNames(const QString &prefix, const QString &from, const QString &count);
qint64 nextTableNumber(const Floor &floor, const QString &prefix);
QString bulkPreview(const QStringList &names);           // "Adds T5, T6 … T12"
QString tableCountText(qint64 count);                    // "No tables", "1 table"

struct NewTables {
    QStringList names;
    QString sectionId;
    std::optional<qint64> seats = {};        // of each
};
std::optional<QString> addTablesProblem(const Floor &floor, const NewTables &tables);
QString addTables(Tx &tx, const QString &restaurantId, const NewTables &tables);

struct TableEdit {
    QString id, name, sectionId = {};
    std::optional<qint64> seats = {};
};
std::optional<QString> editTableProblem(const Floor &floor, const TableEdit &edit);
QString editTable(Tx &tx, const QString &restaurantId, const TableEdit &edit);
QString deleteTable(Tx &tx, const QString &restaurantId, const QString &id);   // not under its guests
QString setOutOfService(Tx &tx, const QString &restaurantId, const QString &id, bool isOut);

// Also to be asked before the person is, so that they learn it at once.
std::optional<QString> addSectionProblem(const Floor &floor);
std::optional<QString> deleteSectionProblem(const Floor &floor, const QString &id);
QString addSection(Tx &tx, const QString &restaurantId, const QString &name);
QString renameSection(Tx &tx, const QString &restaurantId, const QString &id, const QString &name);
QString deleteSection(Tx &tx, const QString &restaurantId, const QString &id);
