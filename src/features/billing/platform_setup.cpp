/*
 * Offers delivery apps that a restaurant has not set up yet, reads the percentages typed for them
 * and words their terms. Number formatting goes through platformPct, which both term lines share,
 * while platformNumText and parsePlatformPct are the two directions of an input field. Nothing
 * here keeps state.
 */
#include "features/billing/platform_setup.h"
#include "core/money/money.h"
#include <algorithm>

std::vector<DeliveryPlatform> suggestedPlatforms(const std::vector<DeliveryPlatform> &platforms)
{
    std::vector<DeliveryPlatform> suggestions;
    for (const QString name : {"Swiggy", "Zomato"}) {
        // Case and outer spaces do not count, so a platform saved as " swiggy " keeps Swiggy from
        // being suggested again.
        const auto isThis = [&](const DeliveryPlatform &platform) { return platform.name.trimmed().compare(name, Qt::CaseInsensitive) == 0; };
        if (std::ranges::none_of(platforms, isThis))
            suggestions.push_back({.id = {}, .name = name, .terms = {.commission = 22, .gateway = 1.84}});
    }
    return suggestions;
}

// "100.5", "-1" and "abc" give nothing, which keeps them apart from an empty field. The
// comparisons also refuse a typed "nan", as they are false for it.
std::optional<double> parsePlatformPct(const QString &text)
{
    const QString typed = text.trimmed();
    if (typed.isEmpty())
        return 0;
    bool isNumber = false;
    const double percent = typed.toDouble(&isNumber);
    return isNumber && percent >= 0 && percent <= 100 ? std::optional(percent) : std::nullopt;
}

// The empty text is read back as 0 by parsePlatformPct, so a term that isn't charged survives a
// round trip through its field.
QString platformNumText(double number)
{
    return number == 0 ? QString() : numberText(number);
}

QString platformPct(double number)
{
    return numberText(number) + '%';
}

QString platformTermsLine(const DeliveryPlatform &platform, const QString &symbol)
{
    const PlatformTerms &terms = platform.terms;
    // The commission is shown even at 0, so the line is never empty; the other terms appear only
    // when they are charged.
    QStringList parts{"Commission " + platformPct(terms.commission)};
    if (terms.fixed != 0)
        parts << formatPaise(terms.fixed, symbol) + "/order";
    if (terms.gateway != 0)
        parts << "gateway " + platformPct(terms.gateway);
    if (terms.markup != 0)
        parts << "prices +" + platformPct(terms.markup);
    return parts.join(QStringLiteral(" · "));
}

QString platformShortTerms(const DeliveryPlatform &platform, const QString &symbol)
{
    const PlatformTerms &terms = platform.terms;
    QStringList parts{platformPct(terms.commission)};
    if (terms.gateway != 0)
        parts << "gateway " + platformPct(terms.gateway);
    if (terms.fixed != 0)
        parts << formatPaise(terms.fixed, symbol) + "/order";
    if (terms.markup != 0)
        parts << "prices +" + platformPct(terms.markup);
    return parts.join(QStringLiteral(" · "));
}

std::optional<QRgb> platformBrand(const QString &name)
{
    // Keys must be lower-case a to z without spaces, since that is all that is left of the name
    // they are looked up in. The first match wins.
    constexpr std::pair<const char *, QRgb> brands[] = {
        {"swiggy", 0xFFFC8019},    {"zomato", 0xFFE23744},    {"ubereats", 0xFF06C167}, {"doordash", 0xFFFF3008},
        {"deliveroo", 0xFF00CCBC}, {"foodpanda", 0xFFD70F64}, {"talabat", 0xFFFF5A00},  {"grabfood", 0xFF00B14F},
    };
    // "Uber Eats" becomes "ubereats", and "Zomato (2)" becomes "zomato". Because the key only has
    // to be contained, extra words around it do no harm.
    const QString letters = name.toLower().removeIf([](QChar letter) { return letter < 'a' || letter > 'z'; });
    for (const auto &[brand, colour] : brands) {
        if (letters.contains(QLatin1String(brand)))
            return colour;
    }
    return std::nullopt;
}
