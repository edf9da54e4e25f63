#pragma once
// What the cloud account has noted of sensitive acts, and how it reads.
#include "core/json/json.h"
#include <QStringList>

struct AuditRow {
    qint64 at = 0;                           // milliseconds
    QString name, role;                      // of who did it
    QString act, ref;                        // "bill.void"; the bill's number or the table
    JsonObject details;

    static std::optional<AuditRow> fromJson(const JsonObject &json);   // nothing when it isn't one
    QString title() const;
    QString approvedBy() const;              // empty: nobody had to
};

struct AuditPage {
    std::vector<AuditRow> rows;
    std::optional<qint64> next;              // nothing: that was the last one
};

QString auditWhen(qint64 milliseconds);      // "05/03/2025 09:07"
QString auditWho(const AuditRow &row);       // "Asha (manager)"
QString auditAmount(const AuditRow &row, const QString &symbol);       // may be empty
QStringList auditDetails(const AuditRow &row, const QString &symbol);
