#pragma once
// The restaurant's own settings as somebody edits them. Nothing is stored before they are saved.
#include "features/setup/restaurant_form.h"
#include "pages/settings/settings_page.h"
#include <QtQml/qqmlregistration.h>
#include <QVariant>

class RestaurantSettingsController : public SettingsPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool saving MEMBER m_saving NOTIFY changed FINAL)

    Q_PROPERTY(QString name READ name NOTIFY changed FINAL)                    // what can't be changed
    Q_PROPERTY(QString initials READ initials NOTIFY changed FINAL)
    Q_PROPERTY(QString country READ country NOTIFY changed FINAL)
    Q_PROPERTY(QString state READ state NOTIFY changed FINAL)
    Q_PROPERTY(QString place READ place NOTIFY changed FINAL)
    Q_PROPERTY(QString timeZone READ timeZone CONSTANT FINAL)

    Q_PROPERTY(QVariantMap texts READ texts NOTIFY changed FINAL)              // by the names that edit() takes
    Q_PROPERTY(QString dial READ dial NOTIFY changed FINAL)                    // what stands before the phone: "+91"
    Q_PROPERTY(QString address READ address NOTIFY changed FINAL)
    Q_PROPERTY(QString currency READ currency WRITE setCurrency NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList currencies READ currencies CONSTANT FINAL)         // value, text

    Q_PROPERTY(QString logoKey READ logoKey NOTIFY changed FINAL)              // empty: none
    Q_PROPERTY(bool logoBusy MEMBER m_logoBusy NOTIFY changed FINAL)

    Q_PROPERTY(bool hours24 MEMBER m_hours24 NOTIFY changed FINAL)             // how this page shows times, and the week
    Q_PROPERTY(int firstDay MEMBER m_firstDay NOTIFY changed FINAL)            // from Monday
    Q_PROPERTY(QVariantList days READ days NOTIFY changed FINAL)               // from firstDay on: day, name, open, opens, closes
    Q_PROPERTY(QString hoursSummary READ hoursSummary NOTIFY changed FINAL)
public:
    using SettingsPage::SettingsPage;

    QString name() const { return m_stored.name; }
    QString initials() const { return m_stored.initials(); }
    QString country() const;
    QString state() const;
    QString place() const;
    QString timeZone() const;

    QVariantMap texts() const;
    QString dial() const;
    QString address() const { return m_draft.form.address; }
    QString currency() const { return m_draft.form.currency.value_or(QString()); }
    void setCurrency(const QString &code);
    QVariantList currencies() const;
    QString logoKey() const { return m_draft.form.logoKey.value_or(QString()); }
    QVariantList days() const;
    QString hoursSummary() const;

    Q_INVOKABLE void reopen();                       // shows what is stored now, unless something was edited
    Q_INVOKABLE void edit(const QString &name, const QString &text);
    Q_INVOKABLE void setOpen(int day, bool open);
    Q_INVOKABLE void setOpens(int day, int minutes);
    Q_INVOKABLE void setCloses(int day, int minutes);
    Q_INVOKABLE void copyMonday();
    Q_INVOKABLE void pickLogo();
    Q_INVOKABLE void removeLogo();
    Q_INVOKABLE void save();

protected:
    void start() override { reopen(); }

private:
    struct Day {
        bool open = true;
        DayHours hours{.opens = 660, .closes = 1350};
        bool operator==(const Day &) const = default;
    };
    struct Draft {
        RestaurantForm form = {};
        std::array<Day, 7> days = {};                // a closed day keeps its times while the page is open
        bool operator==(const Draft &) const = default;
    };
    static Draft draftOf(const Restaurant &restaurant);
    RestaurantForm filledForm() const;
    void changeDay(int day, const std::function<void(Day &)> &change);
    static Task<> takeLogo(QPointer<RestaurantSettingsController> self);
    static Task<> store(QPointer<RestaurantSettingsController> self, JsonObject patch);

    Restaurant m_stored;                             // when the page was opened or last saved
    Draft m_draft, m_opened;
    bool m_saving = false, m_logoBusy = false, m_hours24 = false;
    int m_firstDay = 0;
};
