/*
 * Keeps the open WebSocket lines, passes on what they say, and pushes news to them. For each
 * restaurant m_told marks how far its lines have been told; tellChanges() sends the orders after
 * that mark and then moves it.
 */
#include "cloud/http/live_lines.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/restaurants.h"
#include "cloud/store/sight.h"

namespace cloud {

void LiveLines::Line::say(const JsonObject &message) const
{
    socket->sendTextMessage(QString::fromStdString(writeJson(message)));
}

void LiveLines::add(Tx &tx, Line newLine)
{
    // Only a restaurant's first line sets the mark. A later one leaves it, or changes not yet told
    // would be skipped for the others.
    m_told.try_emplace(newLine.restaurantId, newestOrderSeq(tx, newLine.restaurantId));
    const Line *line = m_lines.emplace_back(std::make_unique<Line>(std::move(newLine))).get();
    connect(line->socket.get(), &QWebSocket::textMessageReceived, this, [this, line](const QString &text) { m_hear(*line, text); });
    const auto forget = [this, line] { std::erase_if(m_lines, [line](const auto &each) { return each.get() == line; }); };
    // Queued, because forgetting a line destroys the socket that is just sending this signal, and
    // would change m_lines while breakAll() goes through it.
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
        const std::vector<DocRow> docs = ordersSince(tx, restaurantId, told, -1);
        for (const auto &line : m_lines) {
            // Access is looked up anew each time, so whoever has lost it hears nothing more.
            const auto theirs = line->restaurantId == restaurantId && line->session != bySession ? restaurantOf(tx, line->personId, restaurantId) : std::nullopt;
            if (theirs)
                line->say({{"t", "docs"}, {"docs", docsJson(docsFor(tx, *theirs, line->personId, docs))}, {"from", told}, {"seq", newest}});
        }
        told = newest;
    }
}

void LiveLines::tellPlace(Tx &tx, const QString &restaurantId, const JsonObject &rider) const
{
    for (const auto &line : m_lines) {
        const auto theirs = line->restaurantId == restaurantId ? restaurantOf(tx, line->personId, restaurantId) : std::nullopt;
        if (theirs && seesRiders(*theirs))
            line->say(rider);
    }
}

}
