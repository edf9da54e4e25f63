#pragma once
// What a weighing scale says, line by line.
#include <QStringList>
#include <optional>

struct ScaleReading {
    double kg = 0;                           // never below 0
    bool stable = false;                     // nothing moves on it any more
    bool operator==(const ScaleReading &) const = default;
};
std::optional<ScaleReading> parseScaleLine(const QString &line);   // nothing: it tells no weight

class ScaleLineSplitter {
public:
    QStringList add(const QByteArray &bytes);   // the lines that end in them

private:
    QString m_line;
};
