/*
 * Parses a Tally XML file into ledgers, vouchers and comments, and checks it with gtest
 * expectations on the way. readTally() goes through the elements once in file order, and each
 * field lands in the voucher opened last. A failed expectation is recorded without stopping, so
 * the caller gets the books either way and can look vouchers up in them.
 */
#pragma once
// A file for Tally, as Tally reads it.
#include <QMap>
#include <QStringList>
#include <QXmlStreamReader>
#include <algorithm>
#include <gtest/gtest.h>

struct BookedVoucher {
    QString type, number, date, narration, party;
    QStringList entries = {};                // "Cash -105.00"
    // Sum of the entries in hundredths.
    qint64 balance = 0;
};

struct TallyBooks {
    QMap<QString, QString> parents = {};     // of each ledger
    QList<BookedVoucher> vouchers = {};
    QStringList comments = {};

    const BookedVoucher &voucher(const QString &number, const QString &type = "Sales") const
    {
        const auto found = std::ranges::find_if(vouchers, [&](const BookedVoucher &voucher) { return voucher.number == number && voucher.type == type; });
        // Static because a reference to it is returned. A missing voucher fails the test, which
        // then goes on with empty fields.
        static const BookedVoucher none{};
        EXPECT_NE(found, vouchers.end()) << number.toStdString();
        return found == vouchers.end() ? none : *found;
    }
};

// Whatever is in the file, each voucher must balance and name only ledgers that come before it.
inline TallyBooks readTally(const QByteArray &xml)
{
    TallyBooks books;
    QXmlStreamReader reader(QString::fromUtf8(xml).remove("&#4;"));   // Tally's own mark, which XML doesn't allow
    QString name, ledger;
    while (!reader.atEnd()) {
        reader.readNext();
        if (reader.isComment())
            books.comments << reader.text().toString();
        if (!reader.isStartElement())
            continue;
        const auto tag = reader.name();
        if (tag == u"LEDGER")
            name = reader.attributes().value("NAME").toString();
        if (tag == u"VOUCHER")
            books.vouchers.append(BookedVoucher());
        // Called only in branches for text elements: it reads up to the end tag, and a child
        // element inside would be an error.
        const auto text = [&] { return reader.readElementText(); };
        if (tag == u"NAME")
            EXPECT_EQ(text(), name);
        else if (tag == u"PARENT") {
            // A ledger becomes known at its PARENT, so a second one under the same name fails
            // here.
            EXPECT_FALSE(books.parents.contains(name)) << name.toStdString();
            books.parents[name] = text();
        } else if (tag == u"VOUCHERTYPENAME")
            books.vouchers.last().type = text();
        else if (tag == u"VOUCHERNUMBER")
            books.vouchers.last().number = text();
        else if (tag == u"DATE")
            books.vouchers.last().date = text();
        else if (tag == u"NARRATION")
            books.vouchers.last().narration = text();
        else if (tag == u"PARTYLEDGERNAME")
            books.vouchers.last().party = text();
        else if (tag == u"LEDGERNAME") {
            ledger = text();
            EXPECT_TRUE(books.parents.contains(ledger)) << ledger.toStdString();
        } else if (tag == u"AMOUNT") {
            const QString amount = text();
            // Pairs the amount with the last LEDGERNAME read, which therefore has to come first in
            // an entry.
            books.vouchers.last().entries << ledger + ' ' + amount;
            // Dropping the point keeps the sum in exact integers: "-105.00" adds -10500 and
            // "105.00" adds 10500, giving 0. This relies on two decimals in each amount.
            books.vouchers.last().balance += QString(amount).remove('.').toLongLong();
        }
    }
    // A syntax error also ends the loop above, so this is where a broken file shows.
    EXPECT_FALSE(reader.hasError()) << reader.errorString().toStdString() << " in line " << reader.lineNumber();
    for (const BookedVoucher &voucher : books.vouchers)
        EXPECT_EQ(voucher.balance, 0) << voucher.number.toStdString();
    return books;
}
