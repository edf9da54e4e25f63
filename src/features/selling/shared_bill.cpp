/*
 * Renders a bill for sharing, as plain text or as a picture. Both forms take their sums, payments
 * and loyalty rows from the same helpers, so the figures agree. BillPainter moves a position down
 * the page as it draws and returns the height it needed. picture() uses that twice: once on a tiny
 * image to measure, then on one of the right size. A cancelled bill keeps its lines and sums but
 * loses payments, savings and points.
 */
#include "features/selling/shared_bill.h"
#include "core/money/money.h"
#include "features/account/restaurant_profile.h"
#include "features/billing/billing_settings.h"
#include "features/printing/receipt_settings.h"
#include <QPainter>
#include <QRegularExpression>
#include <cmath>

namespace {

const QString thanks = QStringLiteral("Thank you! Visit again.");

QString orderOf(const SharedBill &shared)
{
    return billOrderText(shared.bill, BillingSettings::of(shared.restaurant).tokenPrefix);
}

QList<std::pair<QString, qint64>> paymentsOf(const SharedBill &shared)
{
    return paymentRows(shared.bill, [&shared](const QString &id) { return accountNameIn(shared.accounts, id); });
}

QList<BillSum> sumsOf(const SharedBill &shared, const BillMoney &money)
{
    return billSums(shared.bill, shared.restaurant, [&money](qint64 paise) { return money.line(paise); }, [&money](qint64 paise) { return money.total(paise); });
}

QList<std::pair<QString, QString>> loyaltyRows(const SlipLoyalty &loyalty, const BillMoney &money)
{
    // Points used or earned show only above 0, while a balance shows whenever it is known, even at
    // 0.
    QList<std::pair<QString, QString>> rows;
    if (loyalty.used > 0)
        rows.emplace_back(QStringLiteral("Points redeemed"), QString::number(loyalty.used));
    if (loyalty.earned > 0)
        rows.emplace_back(QStringLiteral("Points earned"), '+' + QString::number(loyalty.earned));
    if (loyalty.points)
        rows.emplace_back(QStringLiteral("Points balance"), QString::number(*loyalty.points));
    if (loyalty.wallet)
        rows.emplace_back(QStringLiteral("Wallet balance"), money.line(*loyalty.wallet));
    return rows;
}

// "849 paid, 63 left"
QString paidInPart(const SharedBill &shared, const BillMoney &money)
{
    // Nothing is said of what is left when the payments reach the total or go beyond it.
    const qint64 left = shared.bill.total - shared.paidAlready;
    return money.line(shared.paidAlready) + " paid" + (left > 0 ? ", " + money.line(left) + " left" : QString());
}

constexpr QRgb dark = 0xff2b2b2b, soft = 0xff767676, green = 0xff0f7b3f, red = 0xffc42b1c, pale = 0xffc8c8c8;
struct Style {
    int size = 14;
    QRgb ink = dark;
    bool isBold = false, isCentred = false, isStruck = false;
};

// Draws the bill from top to bottom. Drawn on nothing, it tells how high it is.
class BillPainter {
public:
    // Measures are in units of the page, not pixels of the picture: 380 less 24 on both sides
    // leaves 332 for text. `most` is the height given to a text to wrap in, and also the limit for
    // the picture.
    static constexpr int width = 380, side = 24, inner = width - 2 * side, most = 20'000;

    BillPainter(QPainter &painter, const SharedBill &shared) : m_painter(painter), m_shared(shared), m_money(billMoney(shared.restaurant.currencyCode())) {}

    // The steps must stay in the order of the page, as they share m_y and start where the one
    // before ended. The result includes 20 for the lower margin.
    int draw(const QImage &logo)
    {
        const Bill &bill = m_shared.bill;
        const bool isVoided = bill.status == BillStatus::Voided;
        head(logo);
        if (isVoided)
            stamp();
        dashes();
        row(QStringLiteral("Bill"), bill.number, {.isBold = true});
        row(QStringLiteral("Date"), billDateTime(bill.createdAt));
        row(QStringLiteral("Order"), orderOf(m_shared));
        if (bill.customer && ReceiptSettings::billShows(m_shared.restaurant, "cname"))
            row(QStringLiteral("Customer"), bill.customer->name);
        if (bill.note)
            row(QStringLiteral("Note"), *bill.note);
        dashes();
        for (const BillLine &line : bill.lines) {
            row(line.name, m_money.line(line.amount()), {.isBold = true});
            // Takes back part of the gap that row() and text() leave, so the detail sits close to
            // its item.
            m_y -= 3;
            text(lineDetail(line, m_money.line(line.price)), {.size = 12, .ink = soft});
        }
        dashes();
        // The total of a cancelled bill is struck through but stays readable.
        for (const BillSum &sum : sumsOf(m_shared, m_money))
            row(sum.label, sum.value, sum.isTotal ? Style{.size = 18, .isBold = true, .isStruck = isVoided} : Style());
        if (!isVoided)
            rest();
        m_y += 20;
        text(RestaurantProfile::of(m_shared.restaurant).billFooter.value_or(thanks), {.isCentred = true});
        m_y += 14;
        text(QStringLiteral("Billed with Tillora"), {.size = 11, .ink = green, .isCentred = true});
        return int(std::ceil(m_y)) + 20;
    }

private:
    // Sets the font and pen that stay until the next call, so it has to come before text is
    // measured or written.
    void use(const Style &style)
    {
        QFont font(QStringLiteral("Tillora Text"));
        font.setPixelSize(style.size);
        font.setWeight(style.isBold ? QFont::DemiBold : QFont::Normal);
        font.setStrikeOut(style.isStruck);
        m_painter.setFont(font);
        m_painter.setPen(QColor::fromRgb(style.ink));
    }
    // Gives the height that the wrapped text really took, not that of `area`. Breaking anywhere as
    // a second choice keeps a long word without spaces inside its column.
    double write(QRectF area, int flags, const QString &text)
    {
        QRectF taken;
        m_painter.drawText(area, flags | Qt::TextWordWrap | Qt::TextWrapAnywhere, text, &taken);
        return taken.height();
    }
    void text(const QString &text, const Style &style)
    {
        use(style);
        m_y += write({side, m_y, inner, most}, Qt::AlignTop | (style.isCentred ? Qt::AlignHCenter : Qt::AlignLeft), text) + 2;
    }
    // The value gets the width it needs, up to 60 % of the line, and the label the rest less a gap
    // of 16. A value 80 wide takes 82, which leaves 234 for the label. Either may wrap, and the
    // taller one decides where the next row starts.
    void row(const QString &label, const QString &value, const Style &style = {})
    {
        m_y += 2;
        Style name = style;
        // Only the value is struck through; its label is written plainly.
        name.isStruck = false;
        use(style);
        const double wanted = std::min(m_painter.fontMetrics().horizontalAdvance(value) + 2.0, inner * 0.6);
        const double right = write({side + inner - wanted, m_y, wanted, most}, Qt::AlignTop | Qt::AlignRight, value);
        use(name);
        const double left = write({side, m_y, inner - wanted - 16, most}, Qt::AlignTop | Qt::AlignLeft, label);
        m_y += std::max(left, right) + 2;
    }
    void dashes()
    {
        m_y += 12;
        // 332 / 8 gives 41 dashes. They are spread 8.2 apart, so the last one starts at 328 and
        // its 4 end exactly at the right edge.
        constexpr int count = inner / 8;
        for (int i = 0; i < count; ++i)
            m_painter.fillRect(QRectF(side + i * (inner - 4.0) / (count - 1), m_y, 4, 1), QColor::fromRgb(pale));
        m_y += 13;
    }
    void head(const QImage &logo)
    {
        const Restaurant &restaurant = m_shared.restaurant;
        // Besides having nothing to draw, an empty image would have a height of 0 to divide by.
        if (!logo.isNull()) {
            const KotFont size = ReceiptSettings::billLogoSize(restaurant);
            // The chosen size sets the height, and the width follows from the shape of the logo up
            // to 332. A large logo of 600 × 100 would be 504 wide; it is drawn 332 wide and about
            // 55 high, so it isn't distorted.
            const double height = size == KotFont::Small ? 40 : size == KotFont::Large ? 84 : 56, wide = std::min<double>(inner, height * logo.width() / logo.height());
            m_painter.drawImage(QRectF((width - wide) / 2, m_y, wide, wide * logo.height() / logo.width()), logo);
            m_y += height + 10;
        }
        text(restaurant.name, {.size = 22, .isBold = true, .isCentred = true});
        const RestaurantProfile profile = RestaurantProfile::of(restaurant);
        // Needs both a value in the profile and the restaurant's setting to show it; otherwise the
        // line takes no space.
        const auto line = [&](const char *key, const QString &label, const std::optional<QString> &value) {
            if (value && ReceiptSettings::billShows(restaurant, key))
                text(label + *value, {.size = 12, .ink = soft, .isCentred = true});
        };
        line("addr", {}, profile.address);
        line("phone", QStringLiteral("Ph: "), profile.phone);
        line("gstin", QStringLiteral("GSTIN: "), profile.gstin);
        line("fssai", QStringLiteral("FSSAI: "), profile.fssai);
    }
    void stamp()
    {
        m_y += 14;
        m_painter.setPen(QPen(QColor::fromRgb(red), 2));
        // The box runs from 114 to 266, the middle of the page. Its text is centred over the whole
        // width and so lands in the box.
        m_painter.drawRoundedRect(QRectF(width / 2.0 - 76, m_y, 152, 36), 6, 6);
        use({.size = 18, .ink = red, .isBold = true});
        m_painter.drawText(QRectF(0, m_y, width, 36), Qt::AlignCenter, QStringLiteral("CANCELLED"));
        m_y += 36;
    }
    void rest()                              // what only counts while the bill does
    {
        const Bill &bill = m_shared.bill;
        if (const qint64 saved = savedOn(bill); saved > 0)
            row(QStringLiteral("You saved"), m_money.total(saved), {.ink = green, .isBold = true});
        // The divider is drawn only if a payment row follows; a paid bill without payments would
        // otherwise show two in a row before the points.
        if (bill.status == BillStatus::Unpaid || !bill.payments.isEmpty())
            dashes();
        if (bill.status == BillStatus::Unpaid) {
            row(QStringLiteral("Payment"), m_shared.paidAlready > 0 ? paidInPart(m_shared, m_money) : QStringLiteral("Pending"));
        } else {
            for (const auto &[name, paise] : paymentsOf(m_shared))
                row("Paid by " + name, m_money.line(paise));
        }
        if (!m_shared.loyalty)
            return;
        dashes();
        for (const auto &[label, value] : loyaltyRows(*m_shared.loyalty, m_money))
            row(label, value);
    }

    QPainter &m_painter;
    const SharedBill &m_shared;
    const BillMoney m_money;
    double m_y = 28;
};

}

QString SharedBill::text() const
{
    const BillMoney money = billMoney(restaurant.currencyCode());
    const bool isVoided = bill.status == BillStatus::Voided;
    // Chat programs may show what stands between asterisks as bold; the total below is marked the
    // same way.
    QStringList lines{'*' + restaurant.name + '*'};
    if (isVoided)
        lines << QStringLiteral("*CANCELLED*");
    lines << "Bill " + bill.number << billDateTime(bill.createdAt) << orderOf(*this);
    if (bill.customer)
        lines << "Customer: " + bill.customer->name;
    if (bill.note)
        lines << "Note: " + *bill.note;
    lines << QString();
    for (const BillLine &line : bill.lines) {
        const QString name = line.variant ? line.name + " (" + *line.variant + ')' : line.name;
        lines << QStringLiteral("%1 × %2 — %3").arg(qtyText(line.qty) + line.unit.value_or(QString()), name, money.line(line.amount()));
    }
    lines << QString();
    for (const BillSum &row : sumsOf(*this, money)) {
        const QString sum = row.label + ": " + row.value;
        lines << (row.isTotal ? '*' + sum + '*' : sum);
    }
    if (bill.status == BillStatus::Unpaid) {
        lines << (paidAlready > 0 ? paidInPart(*this, money) : QStringLiteral("Payment pending"));
    } else if (!isVoided && !bill.payments.isEmpty()) {
        const auto payments = paymentsOf(*this);
        QStringList paid;
        // One payment needs no amount, as it is the whole bill; with several, the amount follows
        // the name.
        for (const auto &[name, paise] : payments)
            paid << (payments.size() == 1 ? name : name + ' ' + money.line(paise));
        lines << "Paid by " + paid.join(QStringLiteral(" + "));
    }
    if (const qint64 saved = savedOn(bill); saved > 0 && !isVoided)
        lines << "You saved " + money.total(saved);
    if (loyalty && !isVoided) {
        lines << QString();
        for (const auto &[label, value] : loyaltyRows(*loyalty, money))
            lines << label + ": " + value;
    }
    lines << QString() << RestaurantProfile::of(restaurant).billFooter.value_or(thanks);
    return lines.join('\n');
}

QString SharedBill::fileName() const
{
    static const QRegularExpression others(QStringLiteral("[^A-Za-z0-9]+"));
    // A run of other characters becomes one dash, so "A/24 - 7" gives "A-24-7.png". The number is
    // copied first because replace() changes the string it is called on.
    return QString(bill.number).replace(others, QStringLiteral("-")) + ".png";
}

int SharedBill::draw(QPainter &painter, const QImage &logo) const
{
    // A new BillPainter for each drawing, since its position starts at the top and only fits one
    // pass.
    return BillPainter(painter, *this).draw(logo);
}

QImage SharedBill::picture(const QImage &logo) const
{
    constexpr int sharpness = 3;
    // Both passes go through here, so they have the same scale and hints, and the text wraps
    // alike. The painter ends with the call, before the image is used further.
    const auto drawOn = [&](QImage &paper) {
        paper.setDevicePixelRatio(sharpness);
        paper.fill(Qt::white);
        QPainter painter(&paper);
        painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        return draw(painter, logo);
    };
    // One row of pixels is enough: what lies below is clipped, but the layout still runs to the
    // end and gives the height.
    QImage measure(BillPainter::width * sharpness, 1, QImage::Format_RGB32);
    // Limits the memory a very long bill can take; what lies below 20,000 is cut off. A bill 700
    // high becomes 1140 × 2100 pixels.
    const int height = std::min(drawOn(measure), BillPainter::most);
    QImage paper(BillPainter::width * sharpness, height * sharpness, QImage::Format_RGB32);
    drawOn(paper);
    return paper;
}
