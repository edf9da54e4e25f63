/*
 * Gathers the choices of the export dialog in one ExportChoice. QML reads and writes them as plain
 * integers, the setters turn these into enum values, and answer() hands the whole choice on as a
 * QVariant. What follows from the format alone is bound to formatChanged, the rest to changed.
 */
#pragma once
// Which report leaves as a file, of which period, and as what.
#include "features/exports/report_kinds.h"
#include "features/reports/report_period.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// The form's constructor replaces the period and leaves the other defaults, so the default format
// has to allow the default report: setFormat and setKind check the pair, the constructor does not.
struct ExportChoice {
    ReportPeriod period = ReportPeriod::Today;
    ReportFormat format = ReportFormat::Excel;
    ReportKind kind = ReportKind::Sales;
    bool purchases = true;                   // matters only for Tally
};

class ExportForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by ReportsController.")
    Q_PROPERTY(QString restaurantId MEMBER m_restaurantId CONSTANT FINAL)
    Q_PROPERTY(int period READ period WRITE setPeriod NOTIFY changed FINAL)
    Q_PROPERTY(int format READ format WRITE setFormat NOTIFY changed FINAL)
    Q_PROPERTY(int kind READ kind WRITE setKind NOTIFY changed FINAL)
    Q_PROPERTY(bool purchases READ purchases WRITE setPurchases NOTIFY changed FINAL)      // in a file for Tally
    Q_PROPERTY(QVariant groups READ groups NOTIFY formatChanged FINAL)          // {text, kinds: [{value, text, help, icon, excelOnly, allowed}]}
    Q_PROPERTY(bool forTally READ isForTally NOTIFY formatChanged FINAL)
    Q_PROPERTY(QString exportLabel READ exportLabel NOTIFY changed FINAL)       // "Export GSTR-1"
public:
    // The values are taken from ReportFormat itself, so QML can compare these names with the
    // format property.
    enum Format { Excel = int(ReportFormat::Excel), Pdf = int(ReportFormat::Pdf), Tally = int(ReportFormat::Tally) };
    Q_ENUM(Format)

    ExportForm(QString restaurantId, ReportPeriod period) : m_restaurantId(std::move(restaurantId)) { m_choice.period = period; }
    int period() const { return int(m_choice.period); }
    int format() const { return int(m_choice.format); }
    int kind() const { return int(m_choice.kind); }
    bool purchases() const { return m_choice.purchases; }
    bool isForTally() const { return m_choice.format == ReportFormat::Tally; }
    QVariantList groups() const;
    // Follows the report, which setFormat may replace too; that is why setFormat sends changed as
    // well.
    QString exportLabel() const { return "Export " + infoOf(m_choice.kind).title; }
    void setPeriod(int period);
    void setFormat(int format);              // keeps the report where such a file can hold it
    void setKind(int kind);
    void setPurchases(bool purchases);
    // The QVariant holds a copy, so later edits of the form do not reach the receiver, who has to
    // unpack it as an ExportChoice.
    Q_INVOKABLE void answer() { emit answered(QVariant::fromValue(m_choice)); }

signals:
    void changed();
    // Kept apart from changed so that a new period or report does not rebuild the list of groups.
    void formatChanged();

private:
    const QString m_restaurantId;
    ExportChoice m_choice;
};
