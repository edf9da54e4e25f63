#include "cloud/http/live_lines.h"
#include "cloud/store/changed_docs.h"

namespace cloud {

void LiveLines::Line::say(const JsonObject &message) const
{
    socket->sendTextMessage(QString::fromStdString(writeJson(message)));
}

void LiveLines::add(Tx &tx, Line newLine)
{
    m_told.try_emplace(newLine.restaurantId, newestOrderSeq(tx, newLine.restaurantId));
    const Line *line = m_lines.emplace_back(std::make_unique<Line>(std::move(newLine))).get();
    connect(line->socket.get(), &QWebSocket::textMessageReceived, this, [this, line](const QString &text) { m_hear(*line, text); });
    const auto forget = [this, line] { std::erase_if(m_lines, [line](const auto &each) { return each.get() == line; }); };
    connect(line->socket.get(), &QWebSocket::disconnected, this, forget, Qt::QueuedConnection);
}

void LiveLines::breakAll()
{
    for (const auto &line : m_lines)
        line->socket->abort();
}

void LiveLines::tellChanges(Tx &tx, const QString &bySession)
{
    for (auto &[restaurantId, told] : m_told) {
        const qint64 newest = newestOrderSeq(tx, restaurantId);
        if (newest <= told)
            continue;
        const JsonObject push{{"t", "docs"}, {"docs", docsJson(ordersSince(tx, restaurantId, told, -1))}, {"from", told}, {"seq", newest}};
        told = newest;
        for (const auto &line : m_lines)
            if (line->restaurantId == restaurantId && line->session != bySession)
                line->say(push);
    }
}

void LiveLines::tell(const QString &restaurantId, const JsonObject &message) const
{
    for (const auto &line : m_lines)
        if (line->restaurantId == restaurantId)
            line->say(message);
}

}
