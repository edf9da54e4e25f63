/*
 * Declares the page that matches columns to fields. It is given an ImportTable in `table`, offers
 * the choices to QML as plain lists of maps, and gives the outcome through map as a ColumnMap. The
 * changed signal covers everything worked out from the choices.
 */
#pragma once
// Somebody says which column of a table is which.
#include "pages/menu_import/menu_import_controller.h"
#include <QtQml/qqmlregistration.h>

class ColumnMatchController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariant table MEMBER m_given FINAL)                        // ImportTable
    Q_PROPERTY(QString intro READ intro NOTIFY changed FINAL)
    Q_PROPERTY(bool hasHeader MEMBER m_hasHeader NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList columns READ columns NOTIFY changed FINAL)     // {title, sample, field}; field −1: skipped
    Q_PROPERTY(QVariant fields READ fields CONSTANT FINAL)                 // {value, text}
    Q_PROPERTY(QString missing READ missing NOTIFY changed FINAL)          // what is still to be said; else empty
    Q_PROPERTY(QString readLabel READ readLabel NOTIFY changed FINAL)
public:
    using PageController::PageController;
    QString intro() const;
    QVariantList columns() const;
    QVariantList fields() const;
    QString missing() const;
    QString readLabel() const;
    Q_INVOKABLE void choose(int column, int field);
    Q_INVOKABLE QVariant map() const { return QVariant::fromValue(chosen()); }

signals:
    void changed();

protected:
    void start() override;

private:
    ColumnMap chosen() const;
    // The row where the data begins: 1 below a header, else 0.
    qsizetype firstRow() const { return m_hasHeader ? 1 : 0; }

    // Only start unpacks this, so it must be set before then.
    QVariant m_given;
    ImportTable m_table;
    // A column without an entry is skipped.
    QMap<qsizetype, ImportField> m_fields;                                 // by column
    qsizetype m_width = 0;
    bool m_hasHeader = false;
};
