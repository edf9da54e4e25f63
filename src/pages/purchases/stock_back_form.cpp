/*
 * Asks how much of a purchase leaves the stock again and answers with the lines to take out. The
 * constructor copies the returnable lines once; after that only the choice and the typed texts
 * change. save() turns these two into a list and emits answered(), or sets m_error and gives no
 * answer. An empty list is a real answer: the stock stays as it is.
 */
#include "pages/purchases/stock_back_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/purchases/stock_back.h"

Task<std::optional<QList<StockBack>>> askForStockBack(QPointer<QObject> page, Purchase bill, bool cancels)
{
    co_return co_await askForm<QList<StockBack>>(page, "StockBackSheet", new StockBackForm(bill, cancels));
}

// m_choice looks at m_lines, which is ready by then because members are initialised in the order
// of their declaration. Without lines it starts as "keep", the one choice that choices() then
// offers.
StockBackForm::StockBackForm(const Purchase &bill, bool cancels)
    : m_title(bill.title()), m_lines(bill.returnable()), m_cancels(cancels), m_choice(m_lines.isEmpty() ? "keep" : cancels ? "all" : "some")
{
    // For a cancelled bill each text starts at the full quantity kept, otherwise blank. m_first
    // holds on to these, so isUnsaved() is false again once a text is typed back.
    for (const PurchaseLine &line : m_lines)
        m_first << (cancels ? qtyText(line.kept()) : QString());
    m_quantities = m_first;
}

QString StockBackForm::intro() const
{
    if (m_lines.isEmpty())
        return QStringLiteral("Nothing from this bill is left in stock.");
    return QStringLiteral("This bill added %1 item%2 to stock.").arg(m_lines.size()).arg(QLatin1String(m_lines.size() == 1 ? "" : "s"));
}

QVariantList StockBackForm::choices() const
{
    QVariantList all;
    const auto add = [&all](const char *value, const char *icon, const QString &text, const QString &detail) {
        all << QVariantMap{{"value", value}, {"icon", icon}, {"text", text}, {"detail", detail}};
    };
    if (!m_lines.isEmpty()) {
        add("all", "moneyOut", "Take it all out of stock", "Everything on this bill went back to " + m_title + '.');
        add("some", "list", m_cancels ? "Take some of it out" : "Choose what went back", "Type how much of each item left the kitchen.");
    }
    if (m_cancels)
        add("keep", "inventory", "Keep it in stock", "It was used or stays with you. Stock does not change.");
    else
        add("keep", "inventory", "No stock went back", "Only the amount owed changes (a discount, a rate correction).");
    return all;
}

void StockBackForm::setChoice(const QString &choice)
{
    m_choice = choice;
    m_error.clear();
    emit changed();
}

QVariantList StockBackForm::lines() const
{
    QVariantList all;
    for (qsizetype i = 0; i < m_lines.size(); ++i)
        all << QVariantMap{{"name", m_lines[i].name}, {"detail", qtyText(m_lines[i].kept()) + ' ' + m_lines[i].unit + " in stock from this bill"},
                           {"quantity", m_quantities[i]}, {"unit", m_lines[i].unit}, {"low", false}};
    return all;
}

QString StockBackForm::saveLabel() const
{
    if (!m_cancels)
        return m_choice == u"keep" ? QStringLiteral("Done") : QStringLiteral("Take stock out");
    return m_choice == u"all" ? QStringLiteral("Cancel bill, take stock out") : m_choice == u"some" ? QStringLiteral("Cancel bill") : QStringLiteral("Cancel bill, keep stock");
}

void StockBackForm::setQuantity(int line, const QString &text)
{
    // The index is that of m_lines, whose order lines() keeps. The text stays unread until save().
    m_quantities[line] = text;
    m_error.clear();
    emit changed();
}

void StockBackForm::save()
{
    const StockBackReading back = m_choice == u"keep" ? StockBackReading() : m_choice == u"all" ? allBack(m_lines) : readStockBack(m_lines, m_quantities);
    m_error = back.problem;
    // An empty list would tell the caller that everything stays, which contradicts "some" on a
    // cancelled bill. Without a cancellation it may pass.
    if (m_error.isEmpty() && m_cancels && m_choice == u"some" && back.lines.isEmpty())
        m_error = QStringLiteral("Type what went back, or keep the stock.");
    emit changed();
    if (m_error.isEmpty())
        emit answered(QVariant::fromValue(back.lines));
}

TILLORA_QML_TYPE("Tillora.Pages", StockBackForm)
#include "moc_stock_back_form.cpp"
