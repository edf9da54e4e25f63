/*
 * Reads the website's design from the restaurant for the page and writes each choice back as one
 * setting. The setters don't touch m_design: they launch a save, and the properties show a new
 * value once update() has read the restaurant again. The two forms instead collect edits in a
 * draft and report just the settings that differ from those of the opened draft. Throughout, a
 * null value stands for a setting that is empty or at its default.
 */
#include "pages/website/site_design_controller.h"
#include "core/env.h"
#include "core/widgets/qml_type.h"
#include "features/account/restaurant_profile.h"
#include "features/data/restaurant_data_repository.h"
#include "features/media/photo.h"
#include "features/setup/restaurant_form.h"
#include "pages/forms/photo_choice.h"
#include <QRegularExpression>

TILLORA_QML_TYPE("Tillora.Pages", SiteDesignController)
TILLORA_QML_TYPE("Tillora.Pages", SiteDetailsForm)
TILLORA_QML_TYPE("Tillora.Pages", SiteLinksForm)

namespace {

Json textOrNull(const QString &typed)
{
    // Text of nothing but spaces counts as empty and gives null.
    const QString text = typed.trimmed();
    return text.isEmpty() ? Json() : Json(jsonText(text));
}

Json textsOrNull(const QStringList &texts)
{
    return texts.isEmpty() ? Json() : Json(jsonTexts(texts));
}

// Colleagues may have changed the others meanwhile.
JsonObject whatDiffers(JsonObject now, const JsonObject &before)
{
    // Walks over `before`, so erasing from `now` can't disturb the loop. at() needs each key of
    // `before` in `now` too, which holds because both come from settings() of the same draft type,
    // and that writes its keys even for empty values. If just the tagline was edited, "ws.tg"
    // alone is left.
    for (const auto &old : before)
        if (now.at(old.key()) == old.value())
            now.stable_erase(old.key());
    return now;
}

QString digitsOf(QString typed)
{
    // Keeps ASCII digits only: "+1 (555) 010-0000" becomes "15550100000".
    typed.removeIf([](QChar c) { return c < u'0' || c > u'9'; });
    return typed;
}

}

void SiteDesignController::start()
{
    followRestaurant();
    update();
}

void SiteDesignController::update()
{
    // Without a restaurant the last design is kept. The base update comes last, so whatever it
    // triggers already reads the new m_design.
    if (restaurant())
        m_design = SiteDesign::of(*restaurant());
    RestaurantPage::update();
}

QString SiteDesignController::name() const { return restaurant() ? restaurant()->name : QString(); }

// As guests see them: "SR" of "Spice Route", "TH" of "Thali".
QString SiteDesignController::initials() const
{
    // simplified() leaves no double spaces, so a second word is never blank. An empty name still
    // splits into one empty word, which keeps words[0] valid. Words after the second don't count.
    const QStringList words = name().simplified().split(' ');
    return (words.size() > 1 ? words[0].left(1) + words[1].left(1) : words[0].left(2)).toUpper();
}

QString SiteDesignController::logoKey() const { return restaurant() ? RestaurantProfile::of(*restaurant()).logoKey.value_or(QString()) : QString(); }
QString SiteDesignController::coverPhoto() const { return m_design.hasOwnCover() ? providers().get<Env>()->photo(m_design.cover) : QString(); }

QVariantList SiteDesignController::templates() const
{
    QVariantList list;
    for (const SiteTemplate &look : siteTemplates()) {
        // Each template is previewed with its own cover but in the colour chosen now, so this list
        // changes with the colour.
        const auto [from, to] = bannerColours(look.cover, m_design.colour);
        list << QVariantMap{{"value", look.key}, {"text", look.name}, {"detail", look.detail}, {"from", from}, {"to", to}};
    }
    return list;
}

QVariantList SiteDesignController::covers() const
{
    QVariantList list;
    for (const SiteBanner &banner : siteBanners()) {
        const auto [from, to] = bannerColours(banner.key, m_design.colour);
        list << QVariantMap{{"value", banner.key}, {"text", banner.label}, {"from", from}, {"to", to}};
    }
    return list;
}

QVariantList SiteDesignController::photos() const
{
    QVariantList list;
    for (const QString &key : m_design.photos)
        list << QVariantMap{{"key", key}, {"url", providers().get<Env>()->photo(key)}};
    return list;
}

void SiteDesignController::save(const char *key, Json value)
{
    launch(saveRestaurantSettings(providers(), m_restaurantId, {{key, std::move(value)}}));
}

// A choice that means the same as none is stored as none.
void SiteDesignController::setLook(const QString &key)
{
    // The first template is the default, so picking it clears the setting.
    save("ws.t", key == siteTemplates().front().key ? Json() : Json(jsonText(key)));
}

void SiteDesignController::setColour(const QString &colour)
{
    save("ws.c", colour == siteColours().front() ? Json() : Json(jsonText(colour)));
}

void SiteDesignController::askColour()
{
    launch(typeColour(this));
}

Task<> SiteDesignController::typeColour(QPointer<SiteDesignController> self)
{
    // Makes "089949" and "#089949" the same and lowers the case. Both the check and the save go
    // through it, so what was checked is exactly what gets stored.
    const auto colourIn = [](const QString &typed) { return (typed.startsWith('#') ? typed : '#' + typed).toLower(); };
    const auto problem = [colourIn](const QString &typed) {
        // \A and \z tie the pattern to the whole text; a $ would let a trailing line break
        // through. Lower case is enough here because colourIn() runs first.
        static const QRegularExpression form(QStringLiteral("\\A#[0-9a-f]{6}\\z"));
        return form.match(colourIn(typed)).hasMatch() ? QString() : QStringLiteral("Use 6 hex digits, like #089949.");
    };
    const TextPrompt question{.title = QStringLiteral("Your own colour"), .label = QStringLiteral("Hex colour"), .confirm = QStringLiteral("Use"), .initial = self->colour(),
                              .placeholder = siteColours().front(), .validate = problem};
    // A cancelled prompt gives no text, and the page may have been closed while the prompt was
    // open; either way nothing is saved.
    if (const auto typed = co_await askForText(self, question); typed && self)
        self->save("ws.c", jsonText(colourIn(*typed)));
}

void SiteDesignController::setCover(const QString &key)
{
    // A template brings a cover of its own. Choosing that one clears "ws.b"; any other is stored
    // by key. If the current look is not among the templates, the key is stored as well.
    const auto look = std::ranges::find(siteTemplates(), m_design.look, &SiteTemplate::key);
    save("ws.b", look != siteTemplates().end() && look->cover == key ? Json() : Json(jsonText(key)));
}

void SiteDesignController::removeCover()
{
    save("ws.b", Json());
}

void SiteDesignController::pickCover()
{
    if (!m_isUploading)
        launch(upload(this, true));
}

void SiteDesignController::addPhoto()
{
    if (!m_isUploading)
        launch(upload(this, false));
}

// Serves both the cover and the photo list: isCover decides the size limit, 1280 or 1000, and
// which setting receives the uploaded key.
Task<> SiteDesignController::upload(QPointer<SiteDesignController> self, bool isCover)
{
    const auto path = co_await pickPhoto(self);
    if (!path || !self)
        co_return;
    // Lives until the coroutine ends, so it spans compressing, uploading and either failure below.
    const auto busy = during(self, &SiteDesignController::m_isUploading);
    // Repository and id are taken out now, because self may become null during the waits below
    // while the upload still needs them.
    const auto data = self->providers().get<RestaurantDataRepository>();
    const QString restaurantId = self->m_restaurantId;
    QString failure;
    try {
        const QByteArray photo = co_await compressPhoto(readPhoto(*path), isCover ? 1280 : 1000);
        const QString key = co_await data->uploadImage(restaurantId, photo, "image/jpeg");
        // The room is tested again and the list read afresh after the upload, since the design may
        // have been updated meanwhile. An image that finds no room is not added to the list.
        if (self && isCover)
            self->save("ws.b", jsonText(key));
        else if (self && self->hasRoom())
            self->savePhotos(self->m_design.photos + QStringList{key});
    } catch (const NetworkException &) {
        failure = QStringLiteral("Connect to the internet to upload a photo.");
    } catch (const TimeoutAppException &) {
        failure = QStringLiteral("Connect to the internet to upload a photo.");
    }
    if (self && !failure.isEmpty())
        showToast(self, failure, ToastKind::Error);
}

void SiteDesignController::savePhotos(const QStringList &keys)
{
    // The whole list is written each time; an empty one is stored as null.
    save("ws.g", textsOrNull(keys));
}

void SiteDesignController::removePhoto(const QString &key)
{
    QStringList left = m_design.photos;
    // Removes one entry at most; a key that isn't in the list leaves it as it was.
    left.removeOne(key);
    savePhotos(left);
}

// Stored as "hidden": 1 when off and null when on, so a restaurant without the setting needs no
// entry to show the dishes. The map works the same way.
void SiteDesignController::setPopular(bool shown) { save("ws.np", shown ? Json() : Json(1)); }
void SiteDesignController::setMap(bool shown) { save("ws.nm", shown ? Json() : Json(1)); }

SiteDetailsDraft SiteDetailsDraft::of(const Restaurant &restaurant)
{
    const SiteDesign now = SiteDesign::of(restaurant);
    SiteDetailsDraft draft;
    draft.tagline = now.tagline;
    draft.about = now.about;
    draft.announcement = now.announcement;
    draft.facilities = now.facilities;
    draft.wifiName = now.wifiName;
    draft.wifiPassword = now.wifiPassword;
    return draft;
}

JsonObject SiteDetailsDraft::settings() const
{
    // The password goes with its network: once the name is blank, "ws.wp" becomes null even if a
    // password is still typed in the draft.
    return {{"ws.tg", textOrNull(tagline)}, {"ws.ab", textOrNull(about)}, {"ws.an", textOrNull(announcement)}, {"ws.fe", textsOrNull(facilities)},
            {"ws.wn", textOrNull(wifiName)}, {"ws.wp", wifiName.trimmed().isEmpty() ? Json() : textOrNull(wifiPassword)}};
}

QVariantList SiteDetailsForm::facilities() const
{
    QVariantList list;
    for (const SiteWord &facility : siteFacilities())
        list << QVariantMap{{"value", facility.key}, {"text", facility.label}};
    return list;
}

void SiteDetailsForm::turnFacility(const QString &key)
{
    QStringList chosen = m_draft.facilities;
    // removeOne() tells whether the key was there. If not, it is added, at the end, so the list is
    // in the order of choosing.
    if (!chosen.removeOne(key))
        chosen << key;
    set(QStringLiteral("facilities"), chosen);
}

JsonObject SiteDetailsForm::changes() const
{
    return whatDiffers(m_draft.settings(), m_opened.settings());
}

SiteLinksDraft SiteLinksDraft::of(const Restaurant &restaurant)
{
    const SiteDesign now = SiteDesign::of(restaurant);
    SiteLinksDraft draft;
    draft.chat = now.chat;
    // Every known kind gets an entry, set or not, so the map's keys don't depend on what was
    // saved.
    for (const SiteWord &kind : siteLinkKinds())
        draft.pages[kind.key] = now.pages.value(kind.key);
    for (const SiteLink &link : now.links)
        draft.links << QVariantMap{{"name", link.name}, {"address", link.address}};
    return draft;
}

JsonObject SiteLinksDraft::settings() const
{
    JsonObject settings{{"ws.wa", textOrNull(digitsOf(chat))}};
    // Kinds left blank are written as null rather than skipped; otherwise clearing an address
    // would not show up as a change.
    for (const SiteWord &kind : siteLinkKinds())
        settings["ws." + kind.key.toStdString()] = textOrNull(normaliseSiteLink(kind.key, pages.value(kind.key).toString()));
    QStringList own;
    for (const QVariant &link : links) {
        // An own link is stored as "name|address", so a bar inside the name becomes a space:
        // "Menu|PDF" is kept as "Menu PDF". A row with neither name nor address is dropped.
        const QString name = link.toMap()["name"].toString().trimmed().replace('|', ' '), address = normaliseSiteLink({}, link.toMap()["address"].toString());
        if (!name.isEmpty() || !address.isEmpty())
            own << name + '|' + address;
    }
    settings["ws.lk"] = textsOrNull(own);
    return settings;
}

QVariantList SiteLinksForm::kinds() const
{
    QVariantList list;
    for (const SiteWord &kind : siteLinkKinds())
        list << QVariantMap{{"value", kind.key}, {"text", kind.label}, {"hint", kind.hint}};
    return list;
}

void SiteLinksForm::setPage(const QString &kind, const QString &address)
{
    // The map is copied, changed and handed to set() as a whole, like the list in the methods
    // below.
    QVariantMap pages = m_draft.pages;
    pages[kind] = address;
    set(QStringLiteral("pages"), pages);
}

void SiteLinksForm::addLink()
{
    set(QStringLiteral("links"), m_draft.links + QVariantList{QVariantMap{{"name", ""}, {"address", ""}}});
}

void SiteLinksForm::removeLink(int place)
{
    QVariantList links = m_draft.links;
    // The place must be the index of an existing row; it isn't checked here.
    links.removeAt(place);
    set(QStringLiteral("links"), links);
}

void SiteLinksForm::setLink(int place, const QString &part, const QString &text)
{
    QVariantList links = m_draft.links;
    QVariantMap link = links.at(place).toMap();
    // The part is "name" or "address", the two keys that check() and settings() read.
    link[part] = text;
    links[place] = link;
    set(QStringLiteral("links"), links);
}

RecordForm::Errors SiteLinksForm::check() const
{
    Errors errors;
    // No number at all is fine. Otherwise 10 to 15 digits count, whatever signs stand between
    // them; 15 is the longest an international number can be.
    if (const auto digits = digitsOf(m_draft.chat).size(); digits != 0 && (digits < 10 || digits > 15))
        errors.emplaceBack("chat", "Enter the WhatsApp number with 10 digits, or with the country code.");
    for (const QVariant &link : m_draft.links) {
        const bool isNamed = !link.toMap()["name"].toString().trimmed().isEmpty(), leads = !link.toMap()["address"].toString().trimmed().isEmpty();
        // True when just one of the two is filled in. Wholly blank rows pass because settings()
        // leaves them out, and one message is enough for all rows.
        if (isNamed != leads) {
            errors.emplaceBack("links", "Each link needs a name and an address.");
            break;
        }
    }
    return errors;
}

JsonObject SiteLinksForm::changes() const
{
    return whatDiffers(m_draft.settings(), m_opened.settings());
}

#include "moc_site_design_controller.cpp"
