#pragma once
// What a label-printing scale puts into its barcodes: the dish's item code, and its weight or price.
#include <QString>
#include <optional>

struct ScaleLabel {
    QString code;                            // as printed, zeros in front included
    std::optional<qint64> grams = {}, paise = {};   // one of them
    bool operator==(const ScaleLabel &) const = default;
};

// One letter for each digit of the barcode: a digit that has to stand there, C of the item code, W of the weight in grams,
// P of the price in paise, X the check digit, ? any digit.
struct ScaleLabelFormat {
    QString pattern;

    static inline const QString weight = QStringLiteral("2?CCCCCWWWWWX"), price = QStringLiteral("2?CCCCCPPPPPX");   // usual ones

    static std::optional<QString> problem(const QString &pattern);   // what to correct; nothing: it can be used
    std::optional<ScaleLabel> parse(const QString &code) const;      // nothing: no label, or one of nothing at all
    bool operator==(const ScaleLabelFormat &) const = default;
};
