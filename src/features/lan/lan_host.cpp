/*
 * Keeps a list of connected lines and passes items between the devices that have proven they hold
 * the key. Each new line gets a nonce; its answer makes it a peer, switches it to encryption
 * first, or leaves it waiting until somebody lets it in. What a peer pushes is logged and written
 * to the other peers, and the logs are replayed to whoever proves itself later. Lines are held as
 * plain pointers, so their owner has to report `lost` before one is destroyed.
 */
#include "features/lan/lan_host.h"
#include <algorithm>

namespace {

constexpr qint64 second = 1000, hour = 3600 * second;
// In milliseconds. Pings after 15 and 30 quiet seconds leave time for an answer before a line
// counts as silent, at more than 45.
constexpr qint64 proofLasts = 10 * second, askedEvery = 15 * second, silenceLasts = 45 * second;
constexpr size_t mostInMessage = 200;
constexpr qsizetype mostStrangers = 60, mostFromOnePlace = 10;

JsonObject bye(const QString &why)
{
    return lanMessage("bye", {{"why", jsonText(why)}});
}

}

LanHost::LanHost(LanKey key, QString device, Clock clock, std::function<void()> changed)
    : m_key(std::move(key)), m_device(std::move(device)), m_clock(std::move(clock)), m_changed(std::move(changed)),
      m_notices(20'000, 72 * hour), m_log(5000, 24 * hour)
{
}

void LanHost::connected(LanLine &line)
{
    const auto isStranger = [](const Guest &guest) { return !guest.peer; };
    // Devices waiting to be let in count here too, unlike in `heard`; proven ones don't. With ten
    // unproven lines from one address, the eleventh is ended without ever becoming a guest.
    const auto isFromThere = [&, address = line.address()](const Guest &guest) { return !guest.peer && guest.line->address() == address; };
    if (std::ranges::count_if(m_guests, isStranger) >= mostStrangers || std::ranges::count_if(m_guests, isFromThere) >= mostFromOnePlace)
        return line.end();                       // whoever holds many lines open keeps nobody else out
    const qint64 now = m_clock.running();
    // The nonce is new for each line, so a proof made for one line doesn't fit another. Counting
    // `lastAsked` from now puts the first ping 15 seconds away.
    m_guests.push_back({.line = &line, .nonce = newNonce(), .since = now, .lastHeard = now, .lastAsked = now});
    JsonObject question{{"n", jsonText(m_guests.back().nonce)}};
    putFlag(question, "tls", line.canEncrypt());
    line.send(lanMessage("auth", std::move(question)));
}

void LanHost::heard(LanLine &line, const JsonObject &message)
{
    const auto found = std::ranges::find(m_guests, &line, &Guest::line);
    if (found == m_guests.end())
        return;                                  // told to go already
    Guest &guest = *found;
    guest.lastHeard = m_clock.running();
    const auto type = textAt(message, "t");
    // A line that is a peer or already waits for an answer can't start over: its further hello,
    // tls or join is ignored.
    const bool isStranger = !guest.peer && guest.joinId.isEmpty();
    if (type == u"ping")
        line.send(lanMessage("pong"));
    else if (type == u"hello" && isStranger)
        greet(guest, message);
    else if (type == u"tls" && isStranger && line.canEncrypt())
        encrypt(guest, message);
    else if (type == u"join" && isStranger)
        letAsk(guest, message);
    else if (type == u"push" && guest.peer)
        take(guest, itemsIn(message));
}

void LanHost::encrypt(Guest &guest, const JsonObject &wish)
{
    LanLine &line = *guest.line;
    if (textAt(wish, "rid") != m_key.restaurantId)
        return dismiss(line, bye(hostsAnother));
    if (textAt(wish, "fp") != lanFingerprint(m_key.key))
        return dismiss(line, bye(QStringLiteral("Pair this device again: the host’s code changed.")));
    // The order matters: the consent still goes out in the open, since the other side switches
    // only after reading it. The question is then repeated with the same nonce, so that the hello
    // can follow encrypted.
    line.send(lanMessage("tls"));
    line.encrypt(m_key.key, true);
    line.send(lanMessage("auth", {{"n", jsonText(guest.nonce)}}));
}

void LanHost::greet(Guest &guest, const JsonObject &hello)
{
    const QString device = textAt(hello, "dev").value_or(QString());
    if (textAt(hello, "rid") != m_key.restaurantId)
        return dismiss(*guest.line, bye(hostsAnother));
    if (device.isEmpty() || wholeAt(hello, "v") != lanVersion || textAt(hello, "mac") != lanProof(m_key.key, guest.nonce, m_key.restaurantId, device))
        return dismiss(*guest.line, bye(QStringLiteral("Pair this device again: the host’s code changed.")));
    // Guests without proof have an empty device. An empty one was refused above, so this finds
    // only a proven line of the same device.
    const auto earlier = std::ranges::find(m_guests, device, &Guest::device);      // a line that nobody told us is dead
    if (earlier != m_guests.end()) {
        LanLine &line = *guest.line;
        // This erases from `m_guests`, after which `guest` may refer to a different element or to
        // none. So the line is remembered and its guest looked up again; the second pass finds no
        // earlier one and goes on.
        dismiss(*earlier->line);
        return greet(*std::ranges::find(m_guests, &line, &Guest::line), hello);
    }
    guest.device = device;
    guest.peer = {textAt(hello, "name").value_or(QString()), guest.line->address()};
    guest.line->trust();
    guest.line->send(lanMessage("welcome", {{"host", jsonText(m_device)}}));
    for (const HostLog *log : {&m_notices, &m_log})              // what the server has comes first: then nobody takes it for new
        for (const QByteArray &line : lanLines("items", log->all(), mostInMessage))
            guest.line->write(line);
    m_changed();
}

void LanHost::take(Guest &from, const std::vector<LanItem> &items)
{
    const qint64 now = m_clock.running();
    QStringList ids;
    std::vector<LanItem> notices, others;
    for (const LanItem &item : items) {
        ids << item.id;
        if (isLanItem(item))
            (textAt(item.data, "k") == u"ok" ? notices : others).push_back(item);
    }
    // Acknowledges all ids, even of items that `isLanItem` turned down and that go no further.
    from.line->send(lanMessage("ack", {{"ids", jsonTexts(ids)}}));
    std::vector<std::string> fresh = m_notices.add(notices, now);
    std::ranges::move(m_log.add(others, now), std::back_inserter(fresh));
    // Built once for all peers. When nothing is fresh there are no lines, and nobody is written
    // to.
    const std::vector<QByteArray> lines = lanLines("items", fresh, mostInMessage);
    for (const Guest &guest : m_guests)
        if (guest.line != from.line && guest.peer)
            for (const QByteArray &line : lines)
                guest.line->write(line);
}

void LanHost::letAsk(Guest &guest, const JsonObject &join)
{
    const QString device = textAt(join, "dev").value_or(QString());
    if (textAt(join, "rid") != m_key.restaurantId)
        return dismiss(*guest.line, bye(hostsAnother));
    if (device.isEmpty() || device.size() > 64 || wholeAt(join, "v") != lanVersion)
        return dismiss(*guest.line, bye(QStringLiteral("Update Tillora on this device or the host.")));
    const auto answer = m_desk.ask(guest.line->address(), device, textAt(join, "dn").value_or(QString()), textAt(join, "name").value_or(QString()), m_clock.running());
    if (const QString *whyNot = std::get_if<QString>(&answer))
        return dismiss(*guest.line, bye(*whyNot));
    // From here on the ten seconds for a proof no longer apply; the line ends by an answer, by the
    // desk's expiry or by silence.
    guest.joinId = std::get<JoinRequest>(answer).id;
    guest.line->send(lanMessage("joinwait", {{"s", JoinDesk::requestLasts / second}}));
    m_changed();
}

// The id is a copy, so it still names the request in `endRequest`, whatever `decide` does to the
// desk's list. The key travels as the last words of the line: the device then has to connect anew
// and prove itself with it.
void LanHost::answerJoin(QString id, bool isAllowed)
{
    if (!m_desk.decide(id, isAllowed, m_clock.running()))
        return;
    endRequest(id, isAllowed ? lanMessage("key", {{"rid", jsonText(m_key.restaurantId)}, {"key", jsonText(m_key.key)}}) : bye(QStringLiteral("The host said no.")));
    m_changed();
}

void LanHost::endRequest(const QString &id, const JsonObject &answer)
{
    const auto asking = std::ranges::find(m_guests, id, &Guest::joinId);
    if (asking != m_guests.end())
        dismiss(*asking->line, answer);
}

void LanHost::dismiss(LanLine &line, const JsonObject &lastWords)
{
    if (!lastWords.empty())
        line.send(lastWords);
    // The guest goes before the line ends, so the `lost` that follows finds nobody and does
    // nothing. References and iterators into `m_guests` are invalid after this; callers return or
    // look up again.
    lost(line);
    line.end();
}

void LanHost::lost(LanLine &line)
{
    const auto guest = std::ranges::find(m_guests, &line, &Guest::line);
    if (guest == m_guests.end())
        return;
    // A guest has a join id or a peer, not both. A stranger that did neither leaves without a
    // notice, since no list that others see has changed.
    const bool isMissed = m_desk.cancel(guest->joinId) || guest->peer;
    m_guests.erase(guest);
    if (isMissed)
        m_changed();
}

void LanHost::tick()
{
    const qint64 now = m_clock.running();
    const std::vector<JoinRequest> expired = m_desk.expire(now);
    for (const JoinRequest &request : expired)
        endRequest(request.id, bye(QStringLiteral("Nobody allowed it at the host in time.")));
    // Needed even if the asking line has gone meanwhile, because the list of requests is shorter.
    if (!expired.empty())
        m_changed();
    // Collected first, because `dismiss` erases from the vector that the loop walks through.
    std::vector<LanLine *> silent;
    for (Guest &guest : m_guests) {
        const bool isStranger = !guest.peer && guest.joinId.isEmpty();
        if (now - guest.lastHeard > silenceLasts || (isStranger && now - guest.since > proofLasts))
            silent.push_back(guest.line);
        else if (now - guest.lastAsked >= askedEvery) {
            guest.lastAsked = now;
            guest.line->send(lanMessage("ping"));
        }
    }
    for (LanLine *line : silent)
        dismiss(*line);
}

std::vector<LanPeer> LanHost::peers() const
{
    std::vector<LanPeer> peers;
    for (const Guest &guest : m_guests)
        if (guest.peer)
            peers.push_back(*guest.peer);
    return peers;
}
