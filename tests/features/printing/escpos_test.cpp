/*
 * Checks the printer commands at two levels. bytesOf compares raw bytes where the exact command
 * matters, and textOf decodes the bytes back into lines where layout matters. The tests cover
 * clamped arguments, wrapping and alignment, text that the printer has no characters for, and QR
 * codes that must be readable when decoded.
 */
#include "features/printing/escpos.h"
#include "features/printing/slip_text.h"
#include "features/printing/text_images.h"
#include "support/printer/printed_slip.h"
#include <gtest/gtest.h>

namespace {

constexpr SlipPaper narrow{.mm = 58, .autoCut = false}, wide{.mm = 80, .autoCut = true};

// The bytes that follow the reset with which each slip begins.
std::string bytesOf(const SlipPaper &paper, const std::function<void(EscPos &slip)> &write)
{
    const QByteArray start = QByteArray::fromHex("1b401b74001b331a");
    EscPos slip(paper);
    write(slip);
    EXPECT_TRUE(slip.bytes().startsWith(start));
    return slip.bytes().mid(start.size()).toHex(' ').toStdString();
}

// Without images the slip has no way to draw text, so characters that the printer lacks come out
// as question marks.
std::string textOf(const SlipPaper &paper, const std::function<void(EscPos &slip)> &write, TextImages *images = nullptr)
{
    EscPos slip(paper, images);
    write(slip);
    const PrintedSlip printed = printedSlip(slip.bytes(), paper.mm);
    EXPECT_TRUE(printed.faults.isEmpty()) << printed.faults.join('\n').toStdString();
    return printed.text.toStdString();
}

}

TEST(EscPos, SendsWhatPrintersKnow)
{
    // Paper without automatic cutting is fed 7 lines and gets no cut command, while the other is
    // fed 1 line and then cut.
    EXPECT_EQ(bytesOf(narrow, [](EscPos &slip) { slip.cut(); }), "1b 64 07");
    EXPECT_EQ(bytesOf(wide, [](EscPos &slip) { slip.cut(); }), "1b 64 01 1d 56 42 00");
    // Sizes are held between 1 and 8 and sent less one, width in the upper half of the byte and
    // height in the lower: {0, 9} becomes 1 and 8, thus 07.
    EXPECT_EQ(bytesOf(wide, [](EscPos &slip) { slip.size({0, 9}); }), "1d 21 07");
    // The line count is one byte, so 300 becomes 255 and -2 becomes 0.
    EXPECT_EQ(bytesOf(wide, [](EscPos &slip) { slip.feed(300), slip.feed(-2); }), "1b 64 ff 1b 64 00");
    // An escape character inside a text must not start a command, so it becomes a space and the @
    // after it prints as a letter.
    EXPECT_EQ(bytesOf(wide, [](EscPos &slip) { slip.text("\x1B@\tTea\r\n₹ 100 – ok"); }), "20 40 20 54 65 61 0a 52 73 2e 20 31 30 30 20 2d 20 6f 6b 0a");
    // The length counts 3 bytes more than the text: 21 + 3 = 24, sent as 18 00. The code is
    // centred, and alignment goes back to the left for what follows.
    EXPECT_EQ(bytesOf(wide, [](EscPos &slip) { slip.qr("upi://pay?pa=a@b&am=1"); }),
              "1b 61 01 1d 28 6b 04 00 31 41 32 00 1d 28 6b 03 00 31 43 06 1d 28 6b 03 00 31 45 31 1d 28 6b 18 00 31 50 30 "
              "75 70 69 3a 2f 2f 70 61 79 3f 70 61 3d 61 40 62 26 61 6d 3d 31 1d 28 6b 03 00 31 51 30 0a 1b 61 00");
    EXPECT_EQ(EscPos::drawerKick(2).toHex(), "1b401b700019fa");
    EXPECT_EQ(EscPos::drawerKick(5).toHex(), "1b401b700119fa");
}

TEST(EscPos, KeepsToItsLines)
{
    using Lines = QStringList;
    // A continued line keeps the indent of the first, and the indent counts toward the width.
    EXPECT_EQ(wrap("  abc def", 5), Lines({"  abc", "  def"}));
    EXPECT_EQ(wrap("abcdefghijkl", 5), Lines({"abcde", "fghij", "kl"}));
    EXPECT_EQ(wrap("a\n\nbb cc", 3), Lines({"a", "", "bb", "cc"}));
    // The text has 33 characters, one too many. Plain filling would leave "called" alone on the
    // second line.
    EXPECT_EQ(wrapEvenly("Collect when your token is called", 32), Lines({"Collect when your", "token is called"}));
    EXPECT_EQ(wrapEvenly("abcdefghij k", 10), Lines({"abcdefghij", "k"}));

    const auto pair = [](const char *left, const char *right, int width = 1) {
        return textOf(narrow, [=](EscPos &slip) { slip.size({width, width}), slip.pair(left, right); });
    };
    EXPECT_EQ(pair("Subtotal", "1,050"), "Subtotal                   1,050\n");
    EXPECT_EQ(pair("TOTAL", "Rs.1,050", 2), "TOTAL   Rs.1,050\n");
    EXPECT_EQ(pair("KOT #14", "Table T4", 2), "KOT #14 Table T4\n");
    // The left text wraps in the space beside the amount, which goes on the last line. If the
    // right text leaves too little room, it moves to its own line, and it wraps from the left when
    // longer than a line.
    EXPECT_EQ(pair("Service charge for parties of eight", "+1,050"), "Service charge for\nparties of eight          +1,050\n");
    EXPECT_EQ(pair("Festival", "twenty-six characters long"), "Festival\n      twenty-six characters long\n");
    EXPECT_EQ(pair("Paid by", "the account that we opened for the new branch"), "Paid by\nthe account that we opened for\nthe new branch\n");

    const auto row = [](const QStringList &cells) { return textOf(wide, [=](EscPos &slip) { slip.columns(cells); }); };
    EXPECT_EQ(row({"Item", "Qty", "Rate", "Amount"}), "Item                   Qty      Rate      Amount\n");
    EXPECT_EQ(row({"Paneer Butter Masala with nuts", "x2", "340.50", "681"}), "Paneer Butter Masala    x2    340.50         681\nwith nuts\n");
    // A rate of 11 characters needs 12 columns with its gap instead of 10, so the quantity moves 2
    // to the left and the name gets its own line.
    EXPECT_EQ(row({"Banquet", "x1", "1,23,456.50", "1,23,456.50"}), "Banquet\n                      x1 1,23,456.50 1,23,456.50\n");
}

TEST(EscPos, DrawsWhatThePrinterHasNoCharactersFor)
{
    TextImages images;
    const auto write = [](EscPos &slip) {
        slip.text("मसाला डोसा");
        slip.pair("முறுக்கு", "₹ 20");
        slip.pair("Paid by", "नकद");
        slip.columns({"चाय", "x2", "10", "20"});
    };
    // A drawn text takes a line of its own, so the plain cells beside it follow on the next, still
    // in their usual columns.
    EXPECT_EQ(textOf(wide, write, &images), "[picture]\n[picture]\n" + std::string(42, ' ') + "Rs. 20\nPaid by\n[picture]\n[picture]\n"
                                            + std::string(24, ' ') + "x2        10          20\n");
    EXPECT_EQ(textOf(wide, [](EscPos &slip) { slip.text("Café ₹ चाय"); }), "Cafe Rs. ???\n");
}

TEST(EscPos, ItsQrCodesFitThePaperAndCanBeRead)
{
    // At 276 bytes this is a long code, which tests whether the dots stay large enough for narrow
    // paper.
    const QByteArray link = "upi://pay?pa=annapurna@okbank&pn=" + QByteArray("%E0%A4%85").repeated(25) + "&am=1050.00&cu=INR";
    for (const QByteArray &text : {QByteArray("https://tillora.example"), link}) {
        for (const SlipPaper &paper : {narrow, wide}) {
            EscPos slip(paper);
            slip.qr(text);
            slip.feed(2);
            slip.rasterQr(text);
            const PrintedSlip printed = printedSlip(slip.bytes(), paper.mm);
            EXPECT_EQ(printed.faults, QStringList());
            EXPECT_EQ(printed.codes, QStringList(2, QString::fromUtf8(text))) << paper.mm << " mm";
        }
    }
    EscPos slip(wide);
    slip.rasterQr("https://tillora.example");   // 25 modules, of 7 dots each
    // (25 + 4 + 4 margin modules) x 7 dots = 231, sent as e7 00. A row takes 29 bytes, 1d 00,
    // since 28 would hold 224 dots.
    EXPECT_TRUE(slip.bytes().contains(QByteArray::fromHex("1d7630001d00e700")));
}
