/*
 * Turns a stored supplier into the texts of a form and back, and says what is wrong with the
 * texts. SupplierValues::of fills the form, on() writes the cleaned texts over a supplier, and
 * complaints() runs on() first so that it judges what would be stored, not the raw typing. The
 * opening amount is outside that round trip: of() leaves it empty and on() ignores it, though
 * complaints() checks it.
 */
#include "features/purchases/supplier_values.h"
#include "core/countries/indian_states.h"
#include "core/money/money.h"
#include "features/purchases/suppliers.h"
#include <QRegularExpression>
#include <cmath>

namespace {

std::optional<QString> unlessBlank(const QString &text)
{
    return text.trimmed().isEmpty() ? std::nullopt : std::optional(text.trimmed());
}

QString withoutSpaces(QString phone)
{
    // Whitespace, brackets and hyphens go, so that "(080) 123-456" is stored as "080123456". A
    // leading plus stays.
    static const QRegularExpression marks(QStringLiteral("[\\s()-]"));
    return phone.remove(marks);
}

// Hundredths of a percent; nothing when it is no number.
std::optional<qint64> rateIn(QString text)
{
    bool isNumber = false;
    const double percent = text.trimmed().replace(',', '.').toDouble(&isNumber);
    // An empty field means no tax and gives 0, unlike text that is no number.
    if (text.trimmed().isEmpty())
        return 0;
    return isNumber && std::abs(percent) < 1000 ? std::optional(std::llround(percent * 100)) : std::nullopt;
}

bool matches(const QString &text, const char *form)
{
    // This searches anywhere in the text, so a form must bring its own \A and \z to cover the
    // whole of it.
    return QRegularExpression(QLatin1String(form)).match(text).hasMatch();
}

}

SupplierValues SupplierValues::of(const Supplier &supplier)
{
    const auto text = [](const std::optional<QString> &stored) { return stored.value_or(QString()); };
    // Zero terms and a zero rate become empty fields, and on() reads empty fields as 0 again. A
    // stored rate of 150 shows as 1.5.
    return {
        .name = supplier.name,
        .phone = text(supplier.phone),
        .contactPerson = text(supplier.contactPerson),
        .termsDays = supplier.termsDays > 0 ? QString::number(supplier.termsDays) : QString(),
        .gstin = text(supplier.gstin),
        .tdsRate = supplier.tdsRate > 0 ? numberText(double(supplier.tdsRate) / 100) : QString(),
        .pan = text(supplier.pan),
        .upi = text(supplier.upi),
        .email = text(supplier.email),
        .address = text(supplier.address),
        .note = text(supplier.note),
        .archived = supplier.archived,
    };
}

Supplier SupplierValues::on(Supplier supplier) const
{
    // Fields that aren't set here keep what the given supplier had, such as its id and balance.
    supplier.name = name.trimmed();
    supplier.phone = unlessBlank(withoutSpaces(phone));
    supplier.contactPerson = unlessBlank(contactPerson);
    supplier.termsDays = termsDays.trimmed().toLongLong();
    supplier.gstin = unlessBlank(gstin.toUpper());
    supplier.tdsRate = rateIn(tdsRate).value_or(0);
    supplier.pan = unlessBlank(pan.toUpper());
    supplier.upi = unlessBlank(upi);
    supplier.email = unlessBlank(email.toLower());
    supplier.address = unlessBlank(address);
    supplier.note = unlessBlank(note);
    supplier.archived = archived;
    return supplier;
}

QList<std::pair<QString, QString>> SupplierValues::complaints(bool withTds) const
{
    QList<std::pair<QString, QString>> all;
    const auto check = [&all](const char *field, bool isRight, const QString &complaint) {
        if (!isRight)
            all.emplaceBack(field, complaint);
    };
    const Supplier typed = on({});
    const auto nameError = supplierNameError(name);
    check("name", !nameError, nameError.value_or(QString()));
    check("termsDays", typed.termsDays >= 0 && typed.termsDays <= 365, "0 to 365 days");
    check("gstin", !typed.gstin || isValidGstin(*typed.gstin), "Not a valid GSTIN");
    if (withTds) {
        // Text that is no number becomes -1 and fails the range, whereas on() would quietly make
        // it 0. The range is in hundredths: 2000 is 20 %.
        const qint64 rate = rateIn(tdsRate).value_or(-1);
        check("tdsRate", rate >= 0 && rate <= 2000, "0 to 20 %");
        check("pan", !typed.pan || matches(*typed.pan, "\\A[A-Z]{5}[0-9]{4}[A-Z]\\z"), "Like ABCDE1234F");
    }
    check("upi", !typed.upi || matches(*typed.upi, "\\A[a-zA-Z0-9.\\-_]{2,}@[a-zA-Z][a-zA-Z0-9.\\-]+\\z"), QLatin1String("Like ") + sampleUpi);
    check("opening", opening.trimmed().isEmpty() || parsePaise(opening).value_or(-1) >= 0, "Enter an amount");
    return all;
}

#include "moc_supplier_values.cpp"
