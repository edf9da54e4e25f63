/*
 * Looks up Indian states by their GST code and checks the form of a GSTIN. The lookup hands out
 * pointers into one constant list that lasts as long as the program, so nobody has to free them.
 */
#include "core/countries/indian_states.h"
#include <QRegularExpression>
#include <algorithm>

const std::vector<IndianState> &indianStates()
{
    // Codes are text, since a number would lose the zero of "04".
    static const std::vector<IndianState> all{
        {"35", "Andaman and Nicobar Islands"},
        {"37", "Andhra Pradesh"},
        {"12", "Arunachal Pradesh"},
        {"18", "Assam"},
        {"10", "Bihar"},
        {"04", "Chandigarh"},
        {"22", "Chhattisgarh"},
        {"26", "Dadra and Nagar Haveli and Daman and Diu"},
        {"07", "Delhi"},
        {"30", "Goa"},
        {"24", "Gujarat"},
        {"06", "Haryana"},
        {"02", "Himachal Pradesh"},
        {"01", "Jammu and Kashmir"},
        {"20", "Jharkhand"},
        {"29", "Karnataka"},
        {"32", "Kerala"},
        {"38", "Ladakh"},
        {"31", "Lakshadweep"},
        {"23", "Madhya Pradesh"},
        {"27", "Maharashtra"},
        {"14", "Manipur"},
        {"17", "Meghalaya"},
        {"15", "Mizoram"},
        {"13", "Nagaland"},
        {"21", "Odisha"},
        {"34", "Puducherry"},
        {"03", "Punjab"},
        {"08", "Rajasthan"},
        {"11", "Sikkim"},
        {"33", "Tamil Nadu"},
        {"36", "Telangana"},
        {"16", "Tripura"},
        {"09", "Uttar Pradesh"},
        {"05", "Uttarakhand"},
        {"19", "West Bengal"},
    };
    return all;
}

const IndianState *indianStateByCode(const QString &code)
{
    // The match is exact: "4" doesn't find "04" and gives null.
    const auto found = std::ranges::find(indianStates(), code, &IndianState::code);
    return found == indianStates().end() ? nullptr : &*found;
}

bool isValidGstin(const QString &typed)
{
    // Fifteen characters, with Z as the fourteenth. The anchors make the whole text count, so a
    // GSTIN inside a longer text doesn't match.
    static const QRegularExpression form(QStringLiteral("\\A[0-9]{2}[A-Z]{5}[0-9]{4}[A-Z][1-9A-Z]Z[0-9A-Z]\\z"));
    return form.match(typed.trimmed().toUpper()).hasMatch();
}
