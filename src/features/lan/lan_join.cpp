/*
 * Carries one request to join through to a single answer. The host's question is answered with who
 * this device is; after that a key, a refusal, a lost line or the end of patience decides.
 * Whichever comes first goes through `end`, and what follows it is ignored.
 */
#include "features/lan/lan_join.h"
#include "features/lan/lan_messages.h"

// Longer than the host's minute, so that its own refusal normally arrives first. It counts from
// construction, so connecting is included.
static constexpr qint64 patience = 75'000;       // the host answers within a minute

void LanJoin::heard(LanLine &line, const JsonObject &message)
{
    const auto type = textAt(message, "t");
    if (type == u"auth") {
        line.send(lanMessage("join", {{"v", lanVersion}, {"rid", jsonText(m_device.restaurantId)}, {"dev", jsonText(m_device.id)},
                                      {"name", jsonText(m_device.name)}, {"dn", jsonText(m_device.deviceName)}}));
    } else if (type == u"joinwait") {
        m_isWaiting = true;
    } else if (type == u"ping") {
        line.send(lanMessage("pong"));
    } else if (type == u"bye") {
        end({JoinOutcome::Refused, textAt(message, "why").value_or(QStringLiteral("The host said no."))});
    } else if (type == u"key") {
        const QString key = textAt(message, "key").value_or(QString());
        // Twelve characters is also the least that `LanPairing::decode` accepts.
        if (textAt(message, "rid") == m_device.restaurantId && key.size() >= 12)
            end({.outcome = JoinOutcome::Allowed, .key = key});
        else
            end({JoinOutcome::Failed, QStringLiteral("The host sent a bad answer.")});
    }
}

void LanJoin::lost()
{
    if (!m_isReached)
        end({JoinOutcome::Failed, QStringLiteral("Could not reach the host.")});
    else if (m_isWaiting)
        end({JoinOutcome::Failed, QStringLiteral("The host closed the connection.")});
    else
        end({JoinOutcome::Unsupported, QStringLiteral("This host needs a newer Tillora. Scan its code instead.")});
}

void LanJoin::tick()
{
    if (m_clock.running() - m_since > patience)
        end({JoinOutcome::Refused, QStringLiteral("Nobody allowed it at the host in time.")});
}

void LanJoin::end(JoinAnswer answer)
{
    // Emptied before the call, so that a `lost` or `cancel` from within it, or the host hanging up
    // afterwards, reports nothing more.
    if (const auto done = std::exchange(m_done, nullptr))
        done(std::move(answer));
}
