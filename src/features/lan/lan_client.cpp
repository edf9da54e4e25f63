/*
 * Runs the talk with the host as a small state machine. tick() calls and watches for silence, the
 * owner reports a line with connected() and lost(), and heard() answers the greeting and hands on
 * what comes. m_isCalling holds back further calls until a welcome, a refusal or a loss.
 */
#include "features/lan/lan_client.h"
#include "features/lan/lan_messages.h"

static constexpr qint64 askedEvery = 15'000, greetsWithin = 10'000, silenceLasts = 25'000, longestPause = 30'000;
static constexpr size_t mostInMessage = 50;

void LanClient::become(LanLink link)
{
    if (std::exchange(m_link, link) != link)
        m_owner.changed();
}

void LanClient::connected(LanLine &line)
{
    m_line = &line;
    m_whyNot.clear();
    m_since = m_lastHeard = m_lastAsked = m_clock.running();
}

void LanClient::lost()
{
    m_line = nullptr;
    m_acked.clear();
    // Still calling means that no welcome came. The link may stay Connecting, so the owner is told
    // of the new count here.
    if (std::exchange(m_isCalling, false)) {
        ++m_failedCalls;
        m_owner.changed();
    }
    if (m_link == LanLink::Refused)
        return;
    // Without a welcome in between the pauses are 1, 2, 4, 8, 16 and then 30 seconds.
    m_callAt = m_clock.running() + m_pause;
    m_pause = std::min(2 * m_pause, longestPause);
    become(LanLink::Connecting);
}

void LanClient::heard(const JsonObject &message)
{
    if (!m_line)
        return;
    m_lastHeard = m_clock.running();
    const auto type = textAt(message, "t");
    const bool offersTls = type == u"auth" && message.contains("tls") && m_line->canEncrypt();
    if (m_key.isOfTls && m_line->canEncrypt() && !offersTls && type != u"tls" && type != u"bye")
        return m_line->end();                    // this isn't the host, and would pass the proof on
    if (offersTls) {
        m_line->send(lanMessage("tls", {{"rid", jsonText(m_key.restaurantId)}, {"fp", jsonText(lanFingerprint(m_key.key))}}));
    } else if (type == u"tls" && m_line->canEncrypt()) {
        m_line->encrypt(m_key.key, false);
    } else if (type == u"auth") {
        const QString proof = lanProof(m_key.key, textAt(message, "n").value_or(QString()), m_key.restaurantId, m_device);
        m_line->send(lanMessage("hello", {{"v", lanVersion}, {"rid", jsonText(m_key.restaurantId)}, {"dev", jsonText(m_device)}, {"name", jsonText(m_name)}, {"mac", jsonText(proof)}}));
    } else if (type == u"welcome") {
        m_pause = 1000;
        m_isCalling = false;
        m_failedCalls = 0;
        // The exchange lets the owner hear of this once; from then on a greeting without TLS ends
        // the line.
        if (m_line->isEncrypted() && !std::exchange(m_key.isOfTls, true))
            m_owner.encrypted();
        become(LanLink::Connected);
        m_owner.welcomed();
    } else if (type == u"bye") {
        m_whyNot = textAt(message, "why").value_or(QStringLiteral("The host refused this device."));
        // m_isCalling stays as it is, so that lost() counts a call without a welcome as failed.
        if (m_whyNot == hostsAnother)
            return m_line->end();                // and calls again
        m_isCalling = false;
        // Before the line ends: lost() plans no further call once the link is Refused.
        become(LanLink::Refused);
        m_line->end();
    } else if (type == u"ack") {
        for (const Json &id : elementsOf(memberOf(message, "ids")))
            m_acked << textOf(id).value_or(QString());
    } else if (type == u"items") {
        std::vector<LanItem> items = itemsIn(message);
        // Its own changes may come back from the host and are dropped.
        std::erase_if(items, [this](const LanItem &item) { return item.dev == m_device; });
        if (!items.empty())
            m_owner.received(std::move(items));
    } else if (type == u"ping") {
        m_line->send(lanMessage("pong"));
    }
}

void LanClient::push(const std::vector<LanItem> &items)
{
    if (m_link != LanLink::Connected)
        return;
    std::vector<std::string> unknown;
    // What this line has acknowledged isn't sent again; lost() empties that set.
    for (const LanItem &item : items)
        if (!m_acked.contains(item.id) && isLanItem(item))
            unknown.push_back(lanText(item));
    for (const QByteArray &line : lanLines("push", unknown, mostInMessage))
        m_line->write(line);
}

void LanClient::tick()
{
    const qint64 now = m_clock.running();
    if (m_link == LanLink::Refused)
        return;
    // m_callAt begins at 0, so the first tick calls at once.
    if (!m_line) {
        if (!m_isCalling && now >= m_callAt) {
            m_isCalling = true;
            become(LanLink::Connecting);
            m_owner.call();
        }
    } else if (now - m_lastHeard > silenceLasts || (m_isCalling && now - m_since > greetsWithin)) {
        // lost() has to follow, as it clears m_line and sets the time of the next call.
        m_line->end();
    } else if (now - m_lastAsked >= askedEvery) {
        m_lastAsked = now;
        m_line->send(lanMessage("ping"));
    }
}
