/*
 * Pipes a PDF through pdftotext and returns the text, laid out as on the page.
 */
#pragma once
// What a PDF viewer shows.
#include <QProcess>
#include <gtest/gtest.h>

inline QString textOfPdf(const QByteArray &pdf)
{
    QProcess reader;
    reader.start("pdftotext", {"-layout", "-", "-"});
    reader.write(pdf);
    // Marks the end of the PDF; without it pdftotext would go on waiting for input.
    reader.closeWriteChannel();
    EXPECT_TRUE(reader.waitForFinished());
    EXPECT_EQ(reader.readAllStandardError(), "");
    return QString::fromUtf8(reader.readAllStandardOutput());
}
