#pragma once
// Devices that stay connected. Over their line they ask as they would with calls, and hear at once what others change.
#include "cloud/http/exchange.h"
#include "cloud/store/store.h"
#include <QWebSocket>
#include <map>
#include <memory>

namespace cloud {

class LiveLines : public QObject {
public:
    struct Line {
        QString path, restaurantId, session, personId;
        QByteArray token;
        std::unique_ptr<QWebSocket> socket;

        void say(const JsonObject &message) const;
    };
    using Hear = std::function<void(const Line &line, const QString &text)>;

    explicit LiveLines(Hear hear) : m_hear(std::move(hear)) {}
    void add(Tx &tx, Line line);
    void breakAll();                                                 // as when the network goes

    void tellChanges(Tx &tx, const QString &bySession);              // to everybody else in the restaurant, as far as they may see them
    void tellPlace(Tx &tx, const QString &restaurantId, const JsonObject &rider) const;   // to whoever may follow riders

private:
    Hear m_hear;
    std::vector<std::unique_ptr<Line>> m_lines;
    std::map<QString, qint64> m_told;                                // by restaurant, the newest change that all know
};

}
