/*
 * Reads the restaurant's nested JSON settings into one BillingSettings, and translates OnSave to
 * and from its stored code and its texts. The helpers each handle one kind of value and bring the
 * fallback for when it is absent or unusable, so that BillingSettings::of can fill every field
 * without failing on a missing key.
 */
#include "features/billing/billing_settings.h"
#include "core/enum_names.h"

namespace {

// The three tables follow the order of OnSave, so a new choice needs an entry at the same place in
// each. These codes are what is stored: if one changes, settings saved with it are read as
// JustSave.
constexpr EnumNames<OnSave, 4> onSaveCodes{{"n", "b", "k", "bk"}};
constexpr EnumNames<OnSave, 4> onSaveLabels{{"Just save", "Print bill", "Print KOT", "Print bill and KOT"}};
constexpr EnumNames<OnSave, 4> onSaveHelps{{"Nothing prints; print later from Orders", "Customer copy only", "Kitchen ticket only",
                                            "Customer copy and kitchen ticket"}};

// On unless it is stored as 0.
bool isOnAt(const JsonObject &settings, std::string_view key)
{
    // An absent number is an empty optional, which is unequal to 0.0 and so counts as on.
    return numberAt(settings, key) != 0.0;
}

// Takes whole numbers from 1 to most, and the fallback for the rest. With most 5 and fallback 1, a
// stored 3 gives 3, while 0, 2.5 and 6 give 1.
int wholeFrom1At(const JsonObject &settings, std::string_view key, int most, int fallback)
{
    const double number = numberAt(settings, key).value_or(0);
    // The range is tested before int(number), since converting a double that doesn't fit into an
    // int is undefined.
    return number >= 1 && number <= most && number == int(number) ? int(number) : fallback;
}

QStringList notePresets(const JsonObject &billing)
{
    // Only an absent text brings the defaults; one with nothing but separators gives an empty
    // list. "Jain| |Parcel" gives two presets.
    const auto text = textAt(billing, "np");
    if (!text)
        return {"Less spicy", "Extra spicy", "No onion", "No garlic", "Jain", "Extra cheese", "Parcel"};
    QStringList presets;
    for (const QString &part : text->split('|')) {
        if (const QString preset = part.trimmed(); !preset.isEmpty())
            presets << preset;
    }
    return presets;
}

OrderTypes heroOrderTypes(const JsonObject &billing)
{
    // No list means all order types, but an empty list means none. Names that aren't known are
    // dropped, so a list of only such names also gives none.
    const JsonArray *names = arrayAt(billing, "hm");
    if (!names)
        return {allOrderTypes.begin(), allOrderTypes.end()};
    OrderTypes types;
    for (const Json &name : *names) {
        if (const auto type = orderTypeNamed(textOf(name).value_or(QString())))
            types.insert(*type);
    }
    return types;
}

}

QString onSaveCode(OnSave choice)
{
    return onSaveCodes[choice];
}

QString onSaveLabel(OnSave choice)
{
    return onSaveLabels[choice];
}

QString onSaveHelp(OnSave choice)
{
    return onSaveHelps[choice];
}

OnSave onSaveFromCode(const QString &code)
{
    return onSaveCodes.find(code).value_or(OnSave::JustSave);
}

BillingSettings BillingSettings::of(const Restaurant &restaurant)
{
    const JsonObject &all = restaurant.settings;
    const JsonObject &kots = groupAt(all, "kot"), &tokens = groupAt(all, "tok"), &billing = groupAt(all, "bl");
    // Designated initializers must keep the order in which the struct declares its fields. The ::
    // before notePresets and heroOrderTypes picks the helpers above, as the plain names mean the
    // fields here.
    return {
        .splitKotByStation = isOnAt(kots, "st"),
        .tokenPrefix = textAt(tokens, "px").value_or(QStringLiteral("T")),
        .tokenCopies = wholeFrom1At(tokens, "cp", 5, 1),
        .splitTokenByStation = isOnAt(tokens, "st"),
        .itemSummary = flagAt(billing, "sum"),
        .onSave = onSaveFromCode(textAt(billing, "sv").value_or(QString())),
        .notePresets = ::notePresets(billing),
        .rounding = roundingFromCode(textAt(billing, "ro").value_or(QString())),
        .shareHeldCarts = flagAt(billing, "shc"),
        .whatsAppBill = flagAt(billing, "wa"),
        .calculateChange = isOnAt(billing, "cc"),
        .heroOrderTypes = ::heroOrderTypes(billing),
        .heroReadyRow = isOnAt(billing, "rr"),
        .numberFormat = {
            .dayStartMinutes = restaurant.dayStartMinutes(),
            .fyStartMonth = wholeFrom1At(groupAt(all, "inv"), "fym", 12, 4),
            .prefix = restaurant.invoicePrefix(),
            .reset = restaurant.invoiceReset(),
            .resetAfter = restaurant.invoiceResetAfter(),
        },
    };
}
