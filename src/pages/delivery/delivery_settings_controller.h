#pragma once
// How the restaurant brings its orders: how far, for how much, and what its riders do at the door.
#include "features/setup/delivery_setup.h"
#include "pages/settings/settings_form.h"
#include <QtQml/qqmlregistration.h>

class DeliverySettingsController : public SettingsOf<DeliverySetup> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)
    Q_PROPERTY(QString pin READ pin NOTIFY changed FINAL)                    // "12.971600, 77.594600"; empty: none
    Q_PROPERTY(QString pasted MEMBER m_pasted NOTIFY changed FINAL)
    Q_PROPERTY(QVariant bands READ bands NOTIFY changed FINAL)               // {km, fee}
    Q_PROPERTY(bool canAddBand READ canAddBand NOTIFY changed FINAL)
    Q_PROPERTY(QString bandsProblem READ bandsProblem NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList payments READ payments CONSTANT FINAL)           // {value, text, help}
    Q_PROPERTY(QVariantMap summaries READ summaries NOTIFY changed FINAL)    // by section: area, time, pay, door, riderPay
    Q_PROPERTY(QVariant samples READ samples NOTIFY changed FINAL)           // distances to look at: {value, text}
    Q_PROPERTY(double sample READ sample WRITE setSample NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap preview READ preview NOTIFY changed FINAL)        // {charge, outside, time, notes}: what a customer pays there
public:
    using SettingsOf::SettingsOf;
    QString symbol() const;
    QString pin() const;
    QVariantList bands() const;
    bool canAddBand() const { return m_draft.bands.size() < 10; }
    QString bandsProblem() const;
    QVariantList payments() const;
    QVariantMap summaries() const;
    QVariantList samples() const;
    double sample() const;
    void setSample(double km);
    QVariantMap preview() const;

    Q_INVOKABLE void pickPin();
    Q_INVOKABLE void clearPin();
    Q_INVOKABLE void paste(const QString &text);
    Q_INVOKABLE void usePasted();
    Q_INVOKABLE void addBand();
    Q_INVOKABLE void removeBand(int place);
    Q_INVOKABLE void setBand(int place, const QString &km, const QString &fee);

protected:
    JsonObject changes() const override { return newIn(m_draft.patch(), m_opened.patch()); }
    Errors check() const override { return m_draft.complaints(symbol()); }
    void tellSaved() override;
    void tellUnchanged() override {}

private:
    static Task<> askPin(QPointer<DeliverySettingsController> self);
    void setPin(std::optional<LatLng> pin);
    DeliverySettings typed() const { return m_draft.settings(DeliverySettings::of(m_restaurant)); }

    QString m_pasted;
    double m_sample = -1;
};
