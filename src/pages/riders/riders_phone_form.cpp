/*
 * Turns a known number into the digits that the form edits, without the country prefix, which is
 * shown apart from them.
 */
#include "pages/riders/riders_phone_form.h"
#include "core/widgets/qml_type.h"
#include "features/delivery/rider_duties.h"

RidersPhoneForm::RidersPhoneForm(const QString &known, const QString &country) : m_country(countryByCode(country))
{
    if (isIndian()) {
        m_digits = tenDigits(known);
        return;
    }
    m_digits = known;
    m_digits.removeIf([](QChar c) { return c < '0' || c > '9'; });
    // Seven digits must remain, so a short local number that happens to begin with the dial code
    // stays whole: with 49, 4930123 is kept.
    if (const QString &dial = m_country->dial; m_digits.startsWith(dial) && m_digits.size() - dial.size() >= 7)
        m_digits.remove(0, dial.size());
    else if (known.startsWith('+'))          // of another country
        m_digits.clear();
}

TILLORA_QML_TYPE("Tillora.Pages", RidersPhoneForm)
#include "moc_riders_phone_form.cpp"
