/*
 * Offers the page its values through getters that work them out from the settings copy, the live
 * printers and menu, and the two device services. Invokables carry changes the other way: set()
 * and the layout methods to this device's settings, the drawer methods to the record of the bill
 * printer. start() connects the sources, and update() takes the stored settings over once.
 */
#pragma once
// What is plugged into this device beside its printers: cash drawer, scanner, scale and the guests' display. Each change is saved at
// once, and what can be tried is tried here.
#include "features/hardware/customer_display.h"
#include "features/hardware/scale_service.h"
#include "features/menu/menu_models.h"
#include "features/printing/printer_config.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

// The properties with a notifier share one changed() signal, so a single emit has them all read
// again. Those marked CONSTANT are fixed lists of choices.
class HardwareController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap chosen READ chosen NOTIFY changed FINAL)          // scanner, labels, port, baud, request, display, welcome, qr

    Q_PROPERTY(QString billPrinter READ billPrinterName NOTIFY changed FINAL)    // through which the drawer opens; empty: none yet
    Q_PROPERTY(bool canDrawer READ canDrawer NOTIFY changed FINAL)           // it is able to
    Q_PROPERTY(int pin READ pin NOTIFY changed FINAL)                        // of its drawer; 0: there is none
    Q_PROPERTY(int opens READ opens NOTIFY changed FINAL)
    Q_PROPERTY(QVariant openings READ openings CONSTANT FINAL)               // value, text, help

    Q_PROPERTY(QString layout READ layout NOTIFY changed FINAL)              // of labels, as typed
    Q_PROPERTY(QString layoutProblem READ layoutProblem NOTIFY changed FINAL)
    Q_PROPERTY(QString layoutKind READ layoutKind NOTIFY changed FINAL)
    Q_PROPERTY(QVariant layoutKinds READ layoutKinds CONSTANT FINAL)
    Q_PROPERTY(QString code MEMBER m_code NOTIFY changed FINAL)              // to be tried
    Q_PROPERTY(QString codeResult READ codeResult NOTIFY changed FINAL)

    Q_PROPERTY(QVariant ports READ ports NOTIFY changed FINAL)
    Q_PROPERTY(bool noPorts READ hasNoPorts NOTIFY changed FINAL)
    Q_PROPERTY(QVariant bauds READ bauds CONSTANT FINAL)
    Q_PROPERTY(QVariant requests READ requests CONSTANT FINAL)
    Q_PROPERTY(QString scaleText READ scaleText NOTIFY changed FINAL)
    Q_PROPERTY(bool scaleFails READ scaleFails NOTIFY changed FINAL)

    Q_PROPERTY(QString displayStatus READ displayStatus NOTIFY changed FINAL)
    Q_PROPERTY(bool displayFails READ displayFails NOTIFY changed FINAL)
    Q_PROPERTY(bool canReopen READ canReopen NOTIFY changed FINAL)           // the display, which was closed or failed
public:
    using RestaurantPage::RestaurantPage;
    // Waits for the settings to be copied and for the printers. The menu is not waited for, as
    // only codeResult() needs it.
    bool isReady() const { return m_isRead && m_printers.isReady(); }
    QVariantMap chosen() const;

    QString billPrinterName() const;
    bool canDrawer() const;
    int pin() const;
    int opens() const;
    QVariantList openings() const;

    QString layout() const { return m_layout; }
    // Judges the layout as typed, which may differ from the one that is saved.
    QString layoutProblem() const { return ScaleLabelFormat::problem(m_layout).value_or(QString()); }
    QString layoutKind() const;
    QVariantList layoutKinds() const;
    QString codeResult() const;

    QVariantList ports() const;
    bool hasNoPorts() const { return m_ports.isEmpty(); }
    QVariantList bauds() const;
    QVariantList requests() const;
    QString scaleText() const;
    // Also false before start() has fetched the service, so a caller that needs the scale itself
    // must still test m_scale.
    bool scaleFails() const { return m_scale && !m_scale->problem().isEmpty(); }

    QString displayStatus() const;
    bool displayFails() const { return m_display && m_display->status().code == DisplayStatus::Failed; }
    // displayFails() tests for a null display itself; the second half needs its own test.
    bool canReopen() const { return displayFails() || (m_display && m_display->status().code == DisplayStatus::Closed); }

    Q_INVOKABLE void set(const QString &choice, const QVariant &value);      // one of `chosen`
    // A drawer that is switched on begins with pin 2; switching it off clears the pin, which pin()
    // then gives as 0.
    Q_INVOKABLE void setDrawer(bool isThere) { changePrinter([=](PrinterConfig &printer) { printer.drawerPin = isThere ? std::optional(2) : std::nullopt; }); }
    // Expects a real pin: a stored 0 would read back as no drawer.
    Q_INVOKABLE void setPin(int pin) { changePrinter([=](PrinterConfig &printer) { printer.drawerPin = pin; }); }
    // Takes one of the values that openings() lists; the cast does not check it.
    Q_INVOKABLE void setOpens(int opens) { changePrinter([=](PrinterConfig &printer) { printer.drawerOpens = DrawerOpens(opens); }); }
    Q_INVOKABLE void openDrawer();
    Q_INVOKABLE void setLayout(const QString &layout);
    Q_INVOKABLE void pickLayout(const QString &kind);
    Q_INVOKABLE void findPorts();
    // Needs the display service, so it can be called only after start().
    Q_INVOKABLE void reopenDisplay() { m_display->reopen(); }

protected:
    void start() override;
    void update() override;

private:
    // The change runs later, inside a transaction, so it must hold its values by copy, as the
    // setters above do.
    void changePrinter(const std::function<void(PrinterConfig &)> &change);
    void save();
    // Static, with a guarded pointer, because the write can outlast the page.
    static Task<> store(QPointer<HardwareController> self, std::function<void(Tx &)> write);

    // As stored; read only until m_isRead is set.
    Shown<HardwareSettings> m_stored;
    Shown<Printers> m_printers;
    Shown<Menu> m_menu;
    HardwareSettings m_settings;             // this page alone changes them
    // m_isRead goes from false to true once. m_isOwnLayout remembers that Custom was picked and is
    // not stored.
    bool m_isRead = false, m_isOwnLayout = false;
    // m_layout may hold a pattern that can't be read yet; m_settings has the last good one.
    QString m_layout, m_code;
    QStringList m_ports;
    std::shared_ptr<ScaleService> m_scale;
    std::shared_ptr<CustomerDisplay> m_display;
};
