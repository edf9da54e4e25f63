/*
 * Draws text in several scripts into one-bit images for receipt paper and measures the ink to see
 * where it lands. The helpers decode the packed rows, and the cases on placement read positions
 * through them instead of comparing whole pictures. The last case depends on the order of draws,
 * because finished images are kept for reuse.
 */
#include "features/printing/text_images.h"
#include <gtest/gtest.h>

namespace {

constexpr int paper = 576;

bool isBlack(const Raster &image, int x, int y)
{
    // Eight dots a byte, the leftmost in the highest bit: x = 10 is in byte 1, shifted right by 5.
    return image.bits[y * image.rowBytes() + x / 8] >> (7 - x % 8) & 1;
}

// Of the columns that hold any ink, the first and the last.
std::pair<int, int> inkOf(const Raster &image)
{
    // An image without ink gives (width, -1), a first column beyond the last.
    std::pair ink(image.width, -1);
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            if (isBlack(image, x, y))
                ink = {std::min(ink.first, x), std::max(ink.second, x)};
        }
    }
    return ink;
}

}

TEST(TextImages, StandWhereTheyShould)
{
    TextImages images;
    const Raster left = images.draw({.text = "चाय", .indent = 120, .width = paper});
    EXPECT_EQ(left.width % 8, 0);
    EXPECT_LT(left.width, 200);
    EXPECT_NEAR(inkOf(left).first, 120, 4);

    const Raster middle = images.draw({.text = "चाय", .centred = true, .width = paper});
    EXPECT_EQ(middle.width, paper);
    // Equal margins make the first and last inked columns add up to about the paper's width.
    EXPECT_NEAR(inkOf(middle).first + inkOf(middle).second, paper, 6);

    const Raster indentedTooFar = images.draw({.text = "மசாலா தோசை", .indent = 560, .width = paper});
    EXPECT_LE(indentedTooFar.width, paper);
    EXPECT_GT(indentedTooFar.height, 100);   // in 48 dots it takes many lines
}

TEST(TextImages, NamesBeginBelowEachOther)
{
    TextImages images;
    const auto firstDotAfter = [&](const QString &quantity) {
        const Raster line = images.draw({.text = "Idli", .prefix = quantity, .prefixWidth = 120, .scale = 1.5, .width = paper});
        // Starts just left of the name column at 120, past the ink of the quantity.
        int x = 118;   // of an "I", which begins with a straight stroke
        while (!isBlack(line, x, line.height / 2))
            ++x;
        return x;
    };
    EXPECT_EQ(firstDotAfter("1 x "), firstDotAfter("12.5 x "));
    for (const bool bold : {false, true})
        EXPECT_EQ(TextImages::widthOf("1111111111", bold, 1), TextImages::widthOf("8080808080", bold, 1));
}

TEST(TextImages, LoseNothingOfTallLetters)
{
    TextImages images;
    for (const QString &word : {QStringLiteral("र्कीँ"), QStringLiteral("ङ्ग्रूृ"), QStringLiteral("ஸ்ரீ"), QStringLiteral("ക്ഷ്മൂ"), QStringLiteral("ಕ್ಷ್ಮೈ")}) {
        const Raster alone = images.draw({.text = word, .scale = 2, .width = paper});
        // Blank lines around the word give its marks room above and below, so equal ink means that
        // the word drawn alone isn't cut off. Bytes with any ink are counted, not dots.
        const Raster amidLines = images.draw({.text = "\n\n" + word + "\n\n", .scale = 2, .width = paper});
        const auto ink = [](const Raster &image) { return std::ranges::count_if(image.bits, [](char dots) { return dots != 0; }); };
        EXPECT_EQ(ink(alone), ink(amidLines)) << word.toStdString();
        EXPECT_GT(ink(alone), 0);
    }
}

TEST(TextImages, DrawEachLineOnce)
{
    TextImages images;
    const TextImageRequest tea{.text = "चाय", .width = paper};
    const Raster first = images.draw(tea);
    for (int i = 0; i < 299; ++i)
        images.draw({.text = QString::number(i), .width = paper});
    // The same address proves reuse. `first` keeps its bytes alive, so a fresh drawing later can't
    // land on that address by chance.
    EXPECT_EQ(images.draw(tea).bits.constData(), first.bits.constData());   // the very same
    for (int i = 0; i < 300; ++i)
        images.draw({.text = QString::number(1000 + i), .width = paper});
    EXPECT_NE(images.draw(tea).bits.constData(), first.bits.constData());
    EXPECT_EQ(images.draw(tea), first);
}
