#pragma once
// Where KOTs print: on which printer those of each station of the kitchen, and the whole order on the master KOT.
#include "features/menu/menu_models.h"
#include "features/printing/printer_config.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

class KotRoutingController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool hasPrinters READ hasPrinters NOTIFY changed FINAL)
    Q_PROPERTY(QVariant routes READ routes NOTIFY changed FINAL)             // id, name, detail, printer; tone, a Tint
    Q_PROPERTY(QVariantMap master READ master NOTIFY changed FINAL)          // id, name, detail, always, own: it prints nothing else; empty: no master KOT
    Q_PROPERTY(QVariantList masterChoices READ masterChoices NOTIFY changed FINAL)   // value, text, help, icon
    Q_PROPERTY(QVariant unused READ unused NOTIFY changed FINAL)             // printers that were to print it: id, name, note
    Q_PROPERTY(bool testing MEMBER m_isTesting NOTIFY changed FINAL)
    Q_PROPERTY(QVariant tested MEMBER m_tested NOTIFY changed FINAL)         // whether the last test was sent, if there was one
public:
    using RestaurantPage::RestaurantPage;
    bool hasPrinters() const { return !m_printers->isEmpty(); }
    QVariantList routes() const;
    QVariantMap master() const;
    QVariantList masterChoices() const;
    QVariantList unused() const;

    Q_INVOKABLE QVariantList choicesFor(const QString &stationId) const;     // value, text, help, icon
    Q_INVOKABLE QString printerFor(const QString &stationId) const;
    Q_INVOKABLE void route(const QString &stationId, const QString &printerId);   // "+": a new one
    Q_INVOKABLE void setMaster(const QString &printerId);                    // "+": a new one; empty: none
    Q_INVOKABLE void setAlways(bool always);
    Q_INVOKABLE void testMaster();

protected:
    void start() override;

private:
    QString detailOf(const PrinterConfig &printer) const;                    // as the printer of the master KOT
    void change(std::function<Printers(const Printers &)> change);
    static Task<> addPrinter(QPointer<KotRoutingController> self, PrinterRole role, std::optional<std::set<QString>> stations);
    static Task<> test(QPointer<KotRoutingController> self);

    Shown<Printers> m_printers;
    Shown<Menu> m_menu;
    bool m_isTesting = false;
    QVariant m_tested;
};
