#pragma once
// How the till starts the window that faces the customer, as a second process of the same program, and how that one
// finds the till. Every user of the computer can read a command line, so the secret travels in the environment; whoever
// starts the display otherwise may name it there.
#include <QStringList>
#include <optional>

class QProcess;

struct DisplayStart {
    quint16 port = 0;   // where the till listens
    QString token;      // proves to the till that this is the process it started

    void prepare(QProcess &process) const;
    static std::optional<DisplayStart> read(const QStringList &arguments);   // nothing when anything is missing
};
