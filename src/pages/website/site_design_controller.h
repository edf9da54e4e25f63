/*
 * Declares the page that shows and changes the site's design, and two forms with their drafts. The
 * page's properties are computed from the restaurant and from one cached design, and share a
 * single change signal. Each draft is a plain value with two directions: of() reads a restaurant
 * into editable fields, and settings() turns the fields into stored keys and values. A form builds
 * its changes() by comparing settings(), not the fields themselves.
 */
#pragma once
// How the guests' website looks: what is chosen is saved at once. What it tells about the place is typed into two forms.
#include "features/website/site_design.h"
#include "pages/settings/settings_form.h"
#include <QtQml/qqmlregistration.h>

class SiteDesignController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString name READ name NOTIFY changed FINAL)                  // of the restaurant
    Q_PROPERTY(QString initials READ initials NOTIFY changed FINAL)
    Q_PROPERTY(QString logoKey READ logoKey NOTIFY changed FINAL)
    Q_PROPERTY(QString tagline READ tagline NOTIFY changed FINAL)            // as it is saved
    Q_PROPERTY(QString look READ look NOTIFY changed FINAL)
    Q_PROPERTY(QString colour READ colour NOTIFY changed FINAL)
    Q_PROPERTY(QString ink READ ink NOTIFY changed FINAL)                    // on that colour
    Q_PROPERTY(QString cover READ cover NOTIFY changed FINAL)                // of `covers`; or an own photo, then it has an address:
    Q_PROPERTY(QString coverPhoto READ coverPhoto NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList templates READ templates NOTIFY changed FINAL)   // {value, text, detail, from, to}
    Q_PROPERTY(QVariant colours READ colours CONSTANT FINAL)
    Q_PROPERTY(QVariant covers READ covers NOTIFY changed FINAL)             // {value, text, from, to}
    Q_PROPERTY(QVariantList photos READ photos NOTIFY changed FINAL)         // {key, url}
    Q_PROPERTY(bool hasRoom READ hasRoom NOTIFY changed FINAL)               // for another photo
    Q_PROPERTY(bool uploading MEMBER m_isUploading NOTIFY changed FINAL)
    Q_PROPERTY(bool popular READ popular NOTIFY changed FINAL)
    Q_PROPERTY(bool map READ map NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QString name() const;
    QString initials() const;
    QString logoKey() const;
    // Comes from the saved design, so it doesn't follow what is being typed into SiteDetailsForm.
    QString tagline() const { return m_design.tagline; }
    QString look() const { return m_design.look; }
    QString colour() const { return m_design.colour; }
    // Worked out from the colour on each read, so the two can't drift apart.
    QString ink() const { return inkOn(m_design.colour); }
    QString cover() const { return m_design.cover; }
    QString coverPhoto() const;
    QVariantList templates() const;
    QStringList colours() const { return siteColours(); }
    QVariantList covers() const;
    QVariantList photos() const;
    // Asked by the page before a photo is picked and once more by upload() when it has arrived.
    bool hasRoom() const { return m_design.photos.size() < SiteDesign::mostPhotos; }
    bool popular() const { return m_design.showsPopular; }
    bool map() const { return m_design.showsMap; }

    Q_INVOKABLE void setLook(const QString &key);
    Q_INVOKABLE void setColour(const QString &colour);
    Q_INVOKABLE void askColour();
    // Takes the key of a built-in cover; an own photo gets in through pickCover().
    Q_INVOKABLE void setCover(const QString &key);
    Q_INVOKABLE void pickCover();
    Q_INVOKABLE void removeCover();
    Q_INVOKABLE void addPhoto();
    Q_INVOKABLE void removePhoto(const QString &key);
    Q_INVOKABLE void setPopular(bool shown);
    Q_INVOKABLE void setMap(bool shown);

protected:
    void start() override;
    void update() override;

private:
    void save(const char *key, Json value);
    void savePhotos(const QStringList &keys);
    // Both coroutines are static and hold a QPointer, because the page can be destroyed while they
    // wait. Test self again after each co_await before using it.
    static Task<> typeColour(QPointer<SiteDesignController> self);
    static Task<> upload(QPointer<SiteDesignController> self, bool isCover);

    // As of the last update() that had a restaurant; a default design until then.
    SiteDesign m_design;
    // Blocks pickCover() and addPhoto() while an upload runs.
    bool m_isUploading = false;
};

// Holds the texts just as typed. Trimming and turning blanks into null happen in settings() only,
// so the fields don't change under the typist.
struct SiteDetailsDraft {
    Q_GADGET
    Q_PROPERTY(QString tagline MEMBER tagline FINAL)
    Q_PROPERTY(QString about MEMBER about FINAL)
    Q_PROPERTY(QString announcement MEMBER announcement FINAL)
    Q_PROPERTY(QStringList facilities MEMBER facilities FINAL)
    Q_PROPERTY(QString wifiName MEMBER wifiName FINAL)
    Q_PROPERTY(QString wifiPassword MEMBER wifiPassword FINAL)
public:
    QString tagline, about, announcement;
    // Keys from siteFacilities(), not the labels shown; turnFacility() adds and removes them.
    QStringList facilities;
    QString wifiName, wifiPassword;

    static SiteDetailsDraft of(const Restaurant &restaurant);
    JsonObject settings() const;             // all that it says
    // Compares the raw fields: "Hello" and "Hello " are unequal drafts, though their settings()
    // are the same.
    bool operator==(const SiteDetailsDraft &) const = default;
};

class SiteDetailsForm : public SettingsOf<SiteDetailsDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariantList facilities READ facilities CONSTANT FINAL)       // {value, text}
public:
    using SettingsOf::SettingsOf;
    QVariantList facilities() const;
    Q_INVOKABLE void turnFacility(const QString &key);

protected:
    bool mayChange() const override { return may("site", "change the website"); }
    // May be empty although the drafts differ, for instance when only spaces were added at the
    // end.
    JsonObject changes() const override;
    void tellSaved() override { showToast(this, QStringLiteral("Saved"), ToastKind::Success); }
};

// Gathers three sorts of links: the chat number, one address for each known kind, and a free list
// of own links.
struct SiteLinksDraft {
    Q_GADGET
    Q_PROPERTY(QString chat MEMBER chat FINAL)
    Q_PROPERTY(QVariantMap pages MEMBER pages FINAL)                         // by the key of their kind
    Q_PROPERTY(QVariantList links MEMBER links FINAL)                        // {name, address}
public:
    // May contain spaces and signs; check() and settings() each reduce it to digits.
    QString chat;
    QVariantMap pages;
    // Rows can be blank or half filled while somebody types. check() objects to half-filled ones
    // and settings() skips blank ones.
    QVariantList links;

    static SiteLinksDraft of(const Restaurant &restaurant);
    // Gives one key for the chat, one for each kind and one for all own links together.
    JsonObject settings() const;
    bool operator==(const SiteLinksDraft &) const = default;
};

class SiteLinksForm : public SettingsOf<SiteLinksDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariantList kinds READ kinds CONSTANT FINAL)                 // {value, text, hint}
    Q_PROPERTY(bool hasRoom READ hasRoom NOTIFY changed FINAL)               // for another own link
public:
    using SettingsOf::SettingsOf;
    QVariantList kinds() const;
    // Blank rows count as well, since addLink() appends a row before anything is typed into it.
    bool hasRoom() const { return m_draft.links.size() < SiteDesign::mostLinks; }
    Q_INVOKABLE void setPage(const QString &kind, const QString &address);
    Q_INVOKABLE void addLink();
    // Rows are known by their position alone, so places after the removed one move down by one.
    Q_INVOKABLE void removeLink(int place);
    Q_INVOKABLE void setLink(int place, const QString &part, const QString &text);

protected:
    bool mayChange() const override { return may("site", "change the website"); }
    Errors check() const override;
    JsonObject changes() const override;
    void tellSaved() override { showToast(this, QStringLiteral("Links saved"), ToastKind::Success); }
};
