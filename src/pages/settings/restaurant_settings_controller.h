/*
 * Holds what somebody edits on the page and offers it to QML as properties and invokable methods.
 * The draft takes the edits, while m_restaurant keeps the state that was opened or last saved, and
 * the base class drives loading and saving through the overrides. All properties but the time zone
 * and the currencies share the changed signal, so one emit refreshes the rest of the page.
 */
#pragma once
// The restaurant's own settings as somebody edits them. Nothing is stored before they are saved.
#include "features/setup/restaurant_form.h"
#include "pages/settings/settings_form.h"
#include <QtQml/qqmlregistration.h>

struct OpenDay {
    bool open = true;
    // Minutes of the day: 660 is 11:00 and 1350 is 22:30.
    DayHours hours{.opens = 660, .closes = 1350};    // kept while the day is closed
    // The times of a closed day count here too, though form() drops them.
    bool operator==(const OpenDay &) const = default;
};

// Adds to the form what only the page needs. The days are what gets edited; the inherited hours
// are filled by form(), so read them from its result and not from the draft.
struct RestaurantDraft : RestaurantForm {
    Q_GADGET
    Q_PROPERTY(QString phone MEMBER phone FINAL)
    Q_PROPERTY(QString email MEMBER email FINAL)
    Q_PROPERTY(QString website MEMBER website FINAL)
    Q_PROPERTY(QString address MEMBER address FINAL)
    Q_PROPERTY(QString gstin MEMBER gstin FINAL)
    Q_PROPERTY(QString fssai MEMBER fssai FINAL)
    Q_PROPERTY(QString vatNo MEMBER vatNo FINAL)
    Q_PROPERTY(QString taxId MEMBER taxId FINAL)
    Q_PROPERTY(QString currency READ currencyCode WRITE setCurrency FINAL)
public:
    // Plain text for the property, where no currency and an empty one look the same.
    QString currencyCode() const { return currency.value_or(QString()); }
    void setCurrency(const QString &code) { currency = code; }

    std::array<OpenDay, 7> days = {};                // from Monday

    static RestaurantDraft of(const Restaurant &restaurant);
    RestaurantForm form() const;
    bool operator==(const RestaurantDraft &) const = default;
};

class RestaurantSettingsController : public SettingsOf<RestaurantDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString name READ name NOTIFY changed FINAL)                    // what can't be changed
    Q_PROPERTY(QString initials READ initials NOTIFY changed FINAL)
    Q_PROPERTY(QString country READ country NOTIFY changed FINAL)
    Q_PROPERTY(QString state READ state NOTIFY changed FINAL)
    Q_PROPERTY(QString place READ place NOTIFY changed FINAL)
    Q_PROPERTY(QString timeZone READ timeZone CONSTANT FINAL)

    Q_PROPERTY(QString dial READ dial NOTIFY changed FINAL)                    // what stands before the phone: "+91"
    Q_PROPERTY(QVariant currencies READ currencies CONSTANT FINAL)             // value, text

    Q_PROPERTY(QString logoKey READ logoKey NOTIFY changed FINAL)              // empty: none
    Q_PROPERTY(bool logoBusy MEMBER m_logoBusy NOTIFY changed FINAL)

    Q_PROPERTY(bool hours24 MEMBER m_hours24 NOTIFY changed FINAL)             // how this page shows times, and the week
    Q_PROPERTY(int firstDay MEMBER m_firstDay NOTIFY changed FINAL)            // from Monday
    Q_PROPERTY(QVariant days READ days NOTIFY changed FINAL)                   // from firstDay on: day, name, open, opens, closes
    Q_PROPERTY(QString hoursSummary READ hoursSummary NOTIFY changed FINAL)
public:
    using SettingsOf::SettingsOf;

    QString name() const { return m_restaurant.name; }
    QString initials() const { return m_restaurant.initials(); }
    QString country() const;
    QString state() const;
    QString place() const;
    QString timeZone() const;
    QString dial() const;
    QVariantList currencies() const;
    QString logoKey() const { return m_draft.logoKey.value_or(QString()); }
    QVariantList days() const;
    QString hoursSummary() const;

    // The day is the number from days(), 0 for Monday to 6 for Sunday, not the row on the page.
    Q_INVOKABLE void setOpen(int day, bool open);
    Q_INVOKABLE void setOpens(int day, int minutes);
    Q_INVOKABLE void setCloses(int day, int minutes);
    Q_INVOKABLE void copyMonday();
    Q_INVOKABLE void pickLogo();
    Q_INVOKABLE void removeLogo();

protected:
    JsonObject changes() const override;
    bool write(const QString &field, const QVariant &value) override;
    void tellSaved() override;
    void tellUnchanged() override;

private:
    void changeDay(int day, const std::function<void(OpenDay &)> &change);
    // Static, with a pointer that turns null, because the page may be deleted while the picker or
    // the upload is waited for.
    static Task<> takeLogo(QPointer<RestaurantSettingsController> self);

    // None of these is in the draft: m_hours24 and m_firstDay change how times and days are shown,
    // not what is saved.
    bool m_logoBusy = false, m_hours24 = false;
    int m_firstDay = 0;
};
