/*
 * Holds one question about a discount or a charge while the dialog is open. The source, the symbol
 * and the presets are set once in the constructor, which is why the properties can be constant.
 */
#pragma once
#include "features/selling/typed_adjusts.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// A discount or a charge for the open bill.
class AdjustForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(bool charge READ isCharge CONSTANT FINAL)
    Q_PROPERTY(QString symbol READ symbol CONSTANT FINAL)
    Q_PROPERTY(QStringList presets READ presets CONSTANT FINAL)
public:
    AdjustForm(const Restaurant &restaurant, AdjustSource source);
    bool isCharge() const { return m_source == AdjustSource::Charge; }
    // Trimmed for the dialog only; the preset texts are made with m_symbol as it is.
    QString symbol() const { return m_symbol.trimmed(); }
    QStringList presets() const;
    Q_INVOKABLE void take(int preset);
    // Goes past the presets and adjustFrom(): the percentage becomes a service charge directly.
    Q_INVOKABLE void takeService(int percent) { emit answered(QVariant::fromValue(serviceCharge(percent))); }
    Q_INVOKABLE QString add(const QString &label, bool percent, const QString &value);   // gives what is wrong, if anything is

private:
    AdjustSource m_source;
    QString m_symbol;
    QList<BillAdjust> m_presets;
};
