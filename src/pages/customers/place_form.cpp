/*
 * Finds one place on the map in either of two ways, and answers with it on confirm(). Typed text
 * goes through a pause to find(), whose hits pick() hands to look() for the location; pasted text
 * is read for coordinates on the spot. Both ways end in m_picked, the pin. Each request takes a
 * number from m_request, and an answer counts only while its number is still the latest.
 */
#include "pages/customers/place_form.h"
#include "core/network/api_client.h"
#include "core/web_links.h"
#include "core/widgets/qml_type.h"
#include "features/customers/map_text.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/links.h"
#include <QClipboard>
#include <QGuiApplication>
#include <QUrl>

Task<std::optional<PickedPlace>> askPlace(const QObject *page, QString restaurantId, QString title, std::optional<LatLng> now)
{
    co_return co_await askForm<PickedPlace>(page, "PlaceDialog", new PlaceForm(restaurantId, title, now));
}

PlaceForm::PlaceForm(QString restaurantId, QString title, std::optional<LatLng> now)
    : m_restaurantId(std::move(restaurantId)), m_title(std::move(title)), m_picked(now ? std::optional(PickedPlace{*now}) : std::nullopt)
{
    m_pause.setSingleShot(true);
    m_pause.setInterval(400);
    // Each keystroke starts the 400 ms again, so the server is asked once typing rests and not for
    // every letter.
    connect(&m_pause, &QTimer::timeout, this, &PlaceForm::searchNow);
}

void PlaceForm::setSearch(const QString &text)
{
    m_search = text;
    m_pause.stop();
    if (text.trimmed().size() > 2) {
        m_pause.start();
    } else {
        // A search may still be running for the longer text. The new number makes its answer
        // stale, and as a stale answer never calls end(), that has to happen here.
        ++m_request;
        m_hits.clear();
        end({});
    }
    emit changed();
}

int PlaceForm::begin()
{
    // One session spans all searches up to a successful look(), which clears it, so the next
    // search begins another.
    if (m_session.isEmpty())
        m_session = newSearchSession();
    m_isSearching = true;
    emit changed();
    return ++m_request;
}

void PlaceForm::end(const QString &message)
{
    m_isSearching = false;
    m_message = message;
    emit changed();
}

void PlaceForm::searchNow()
{
    m_pause.stop();
    if (m_search.trimmed().size() > 2)
        launch(find(this, m_search.trimmed()));
}

Task<> PlaceForm::find(QPointer<PlaceForm> self, QString text)
{
    const int request = self->begin();
    QList<PlaceHit> hits;
    QString failure;
    try {
        hits = co_await searchPlaces(self->providers().get<ApiClient>(), self->m_restaurantId, text, self->m_session);
    } catch (const AppException &) {
        failure = placeSearchError(std::current_exception());
    }
    // The form may have been closed during the wait, so self is tested before it is used. If a
    // newer request runs, m_isSearching belongs to that one and must stay as it is.
    if (!self || self->m_request != request)
        co_return;
    self->m_hits = hits;
    self->end(!failure.isEmpty() ? failure : hits.isEmpty() ? QStringLiteral("No places found") : QString());
}

void PlaceForm::pick(const QString &hitId)
{
    const auto hit = std::ranges::find(m_hits, hitId, &PlaceHit::id);
    // Nothing can be picked while a request runs, which also stops a second click during look().
    // The hit is passed by value because m_hits may change during the wait.
    if (hit != m_hits.end() && !m_isSearching)
        launch(look(this, *hit));
}

Task<> PlaceForm::look(QPointer<PlaceForm> self, PlaceHit hit)
{
    const int request = self->begin();
    std::optional<PickedPlace> picked;
    // Stands when the server answers without a location; an exception replaces it.
    QString failure = QStringLiteral("That place has no location");
    try {
        picked = co_await placeWith(self->providers().get<ApiClient>(), self->m_restaurantId, hit.id, self->m_session);
    } catch (const AppException &) {
        failure = placeSearchError(std::current_exception());
    }
    if (!self || self->m_request != request)
        co_return;
    if (!picked)
        co_return self->end(failure);
    if (picked->address.isEmpty())
        picked->address = hit.title;
    self->m_picked = picked;
    self->m_session.clear();
    self->m_hits.clear();
    self->m_problem.clear();
    // Set directly, as setSearch() would start the pause and search for the title just picked.
    self->m_search = hit.title;
    self->end({});
}

QVariantList PlaceForm::hits() const
{
    QVariantList all;
    for (const PlaceHit &hit : m_hits)
        all << QVariantMap{{"id", hit.id}, {"title", hit.title}, {"detail", hit.detail}};
    return all;
}

void PlaceForm::setPasted(const QString &text)
{
    m_pasted = text;
    const QString link = pastedMapLink(text);
    auto place = coordinatesIn(link);
    if (!place)
        place = coordinatesIn(text);
    // Text without coordinates only sets the problem: the pin from before stays and can still be
    // confirmed.
    m_problem = place ? QString()
              : isMapsLink(link) ? QStringLiteral("This link has no coordinates; search the address or send a location request")
                                 : readMapText(text).problem;
    if (place)
        m_picked = PickedPlace{*place};
    emit changed();
}

void PlaceForm::paste()
{
    const QString text = QGuiApplication::clipboard()->text().trimmed();
    if (text.isEmpty())
        showToast(this, QStringLiteral("Nothing to paste"));
    else
        setPasted(text);
}

QString PlaceForm::pin() const
{
    return m_picked ? QString::number(m_picked->place.lat, 'f', 6) + ", " + QString::number(m_picked->place.lng, 'f', 6) : QString();
}

void PlaceForm::openMap()
{
    if (m_picked)
        openOrSay(this, QUrl(mapsSearchLink(latLngText(m_picked->place))));
}

void PlaceForm::confirm()
{
    if (m_picked)
        emit answered(QVariant::fromValue(*m_picked));
}

TILLORA_QML_TYPE("Tillora.Pages", PlaceForm)
#include "moc_place_form.cpp"
