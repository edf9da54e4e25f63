#pragma once
// Whose KOTs a printer prints, as somebody chooses it: those of some stations, or of all that are left.
#include "features/printing/printer_form.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// Asks for the stations of a printer that is there, and saves them.
Task<> chooseKotStations(const QObject *page, QString restaurantId, PrinterConfig printer);

class KotStationsForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QVariant stations READ stations CONSTANT FINAL)               // id, name; none when there is nothing to choose
    Q_PROPERTY(bool takesAll READ takesAll WRITE setTakesAll NOTIFY changed FINAL)
    Q_PROPERTY(QVariant taken READ taken NOTIFY changed FINAL)               // ids
    Q_PROPERTY(QString stationsHint READ stationsHint NOTIFY changed FINAL)
    Q_PROPERTY(QString problem MEMBER m_problem NOTIFY changed FINAL)        // that keeps it from being saved
public:
    explicit KotStationsForm(PrinterFormRules rules);

    QVariantList stations() const;
    bool takesAll() const { return !m_form.stations; }
    void setTakesAll(bool all);
    QStringList taken() const;
    Q_INVOKABLE void take(const QString &stationId, bool taken);
    QString stationsHint() const;
    Q_INVOKABLE void save();

signals:
    void changed();

protected:
    virtual QString allStationsText() const;
    virtual QVariant answer() const;         // throws ValidationException with what to correct

    const PrinterFormRules m_rules;
    PrinterForm m_form;
    QString m_problem;
};
