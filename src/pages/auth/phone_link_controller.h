/*
 * Keeps a country and the typed digits as the whole state of the page; the other properties are
 * worked out from these two when read, so one changed signal covers them all.
 */
#pragma once
#include "core/countries/countries.h"
#include "core/widgets/page_controller.h"
#include "pages/auth/country_choices.h"
#include <QtQml/qqmlregistration.h>

// The mobile number with which somebody wants to sign in to this account, too.
class PhoneLinkController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariantList countries READ countries CONSTANT FINAL)
    Q_PROPERTY(QString country READ country WRITE setCountry NOTIFY changed FINAL)
    Q_PROPERTY(QString dial READ dial NOTIFY changed FINAL)          // "91"
    Q_PROPERTY(QString digits MEMBER m_digits NOTIFY changed FINAL)  // without it
    Q_PROPERTY(QString shown READ shown NOTIFY changed FINAL)
    Q_PROPERTY(QString error READ error NOTIFY changed FINAL)
    Q_PROPERTY(bool ready READ ready NOTIFY changed FINAL)
public:
    using PageController::PageController;
    QVariantList countries() const { return countryChoices(); }
    QString country() const { return m_country.code; }
    void setCountry(const QString &code);
    QString dial() const { return m_country.dial; }
    QString shown() const;
    QString error() const;
    bool ready() const;
    // Takes the whole text of the field, not a single key: the digits are replaced each time.
    Q_INVOKABLE void edit(const QString &text);
    // Does nothing until the number is ready.
    Q_INVOKABLE void send();
    Q_INVOKABLE void contactSupport();

signals:
    void changed();

protected:
    void start() override {}

private:
    static Task<> sendCode(QPointer<PhoneLinkController> self);

    // Dereferenced at once, so the table of countries must contain IN whenever a page is made.
    Country m_country = *countryByCode("IN");
    QString m_digits;
};
