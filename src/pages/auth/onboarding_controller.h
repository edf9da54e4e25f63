/*
 * Holds the answers and the position among the steps, and offers them to QML as properties. Two
 * signals divide the updates: changed for the answers and their errors, stepChanged for what
 * follows from the position. Values such as place, currency and stateName are worked out from
 * m_country and m_state when read, so a setter only has to store and emit changed. Until start has
 * made m_flow, the list of steps is empty.
 */
#pragma once
// Asks a new owner for their name, the restaurant and its place; for one more restaurant only for the last two.
#include "core/widgets/page_controller.h"
#include "core/countries/indian_states.h"
#include "features/onboarding/onboarding_flow.h"
#include "pages/auth/country_choices.h"
#include <QPointer>
#include <QtQml/qqmlregistration.h>
#include <QVariant>

class OnboardingController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool adding MEMBER m_adding NOTIFY changed FINAL)
    Q_PROPERTY(QVariant steps READ steps NOTIFY changed FINAL)
    Q_PROPERTY(int position READ position NOTIFY stepChanged FINAL)
    Q_PROPERTY(QString step READ step NOTIFY stepChanged FINAL)                  // one of `steps`
    Q_PROPERTY(bool isLast READ isLast NOTIFY stepChanged FINAL)

    Q_PROPERTY(QString fullName MEMBER m_fullName WRITE setFullName NOTIFY changed FINAL)
    Q_PROPERTY(QString fullNameError MEMBER m_fullNameError NOTIFY changed FINAL)
    Q_PROPERTY(QString restaurantName MEMBER m_restaurantName WRITE setRestaurantName NOTIFY changed FINAL)
    Q_PROPERTY(QString restaurantNameError MEMBER m_restaurantNameError NOTIFY changed FINAL)

    Q_PROPERTY(QVariant countries READ countries CONSTANT FINAL)                 // value, text, mark, trailing
    Q_PROPERTY(QString countryName READ countryName NOTIFY changed FINAL)
    Q_PROPERTY(QString countryFlag READ countryFlag NOTIFY changed FINAL)
    Q_PROPERTY(QString country READ country WRITE setCountry NOTIFY changed FINAL)
    Q_PROPERTY(bool inIndia READ inIndia NOTIFY changed FINAL)
    Q_PROPERTY(QString currency READ currency NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList states READ states CONSTANT FINAL)                   // value, text
    Q_PROPERTY(QString stateName READ stateName NOTIFY changed FINAL)
    Q_PROPERTY(QString state READ state WRITE setState NOTIFY changed FINAL)
    Q_PROPERTY(bool stateMissing MEMBER m_stateMissing NOTIFY changed FINAL)
    Q_PROPERTY(QString place READ place NOTIFY changed FINAL)                    // as the bill names it
public:
    using PageController::PageController;

    QStringList steps() const;
    int position() const { return m_position; }
    // Outside the list value() gives an empty text, as at position 0 before start.
    QString step() const { return steps().value(m_position); }
    // With three steps this holds at position 2; before start the list is empty and 0 is compared
    // with -1, so it is false.
    bool isLast() const { return m_position == steps().size() - 1; }

    void setFullName(const QString &name);
    void setRestaurantName(const QString &name);

    QVariantList countries() const { return countryChoices(); }
    QString country() const { return m_country.code; }
    QString countryName() const { return m_country.name; }
    QString countryFlag() const { return m_country.flag(); }
    // An unknown code leaves the country as it is and emits nothing.
    void setCountry(const QString &code);
    bool inIndia() const { return m_country.code == QLatin1String("IN"); }
    QString currency() const { return currencyForCountry(m_country.code); }
    QVariantList states() const { return indianStateChoices(); }
    QString stateName() const { return m_state ? m_state->name : QString(); }
    QString state() const { return m_state ? m_state->code : QString(); }
    void setState(const QString &code);
    QString place() const;

    // Does nothing while a submit runs; a wrong answer sets its error and keeps the step.
    Q_INVOKABLE void next();
    // At the first step it leaves the page only when adding; a new owner stays there.
    Q_INVOKABLE void back();
    Q_INVOKABLE void signOut();
    Q_INVOKABLE void contactSupport();

signals:
    void changed();
    void stepChanged();

protected:
    void start() override;

private:
    // Also sets or clears the current step's error, so calling it changes what is shown.
    bool stepIsRight();
    void goTo(int position);
    void leaveIfSetUp();
    // Static with a QPointer because the page may close during the wait; the flow and the details
    // are held by the coroutine itself.
    static Task<> submit(QPointer<OnboardingController> self, std::shared_ptr<OnboardingFlow> flow, OnboardingDetails details);

    std::shared_ptr<OnboardingFlow> m_flow;   // the same for every attempt of this page
    bool m_adding = false, m_busy = false, m_stateMissing = false;
    int m_position = 0;
    QString m_fullName, m_fullNameError, m_restaurantName, m_restaurantNameError;
    Country m_country;
    // Not owned here. Null means that no state is chosen, which next accepts for other countries
    // but not for India.
    const IndianState *m_state = nullptr;
};
