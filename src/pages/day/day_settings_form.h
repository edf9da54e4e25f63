#pragma once
// How the restaurant opens and closes its day, and which billers share its tills.
#include "features/day/day_settings.h"
#include "pages/settings/settings_form.h"
#include <QtQml/qqmlregistration.h>

struct DaySettingsDraft {
    Q_GADGET
    Q_PROPERTY(bool openDay MEMBER openDay FINAL)
    Q_PROPERTY(bool closeDay MEMBER closeDay FINAL)
    Q_PROPERTY(bool reminds MEMBER reminds FINAL)
    Q_PROPERTY(int remindAt MEMBER remindAt FINAL)       // minutes after midnight
    Q_PROPERTY(bool shiftsOn MEMBER shiftsOn FINAL)
public:
    static DaySettingsDraft of(const Restaurant &restaurant);

    bool openDay = false, closeDay = false, reminds = false;
    int remindAt = 23 * 60;
    bool shiftsOn = false;
    QList<Biller> billers;
    bool operator==(const DaySettingsDraft &) const = default;
};

class DaySettingsForm : public SettingsOf<DaySettingsDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariant billers READ billers NOTIFY changed FINAL)               // {key, text, detail}
    Q_PROPERTY(QString remindText READ remindText NOTIFY changed FINAL)
    Q_PROPERTY(bool canAdd READ canAdd NOTIFY changed FINAL)
public:
    using SettingsOf::SettingsOf;
    QVariantList billers() const;
    QString remindText() const { return "At " + minutesText(m_draft.remindAt) + ", on phones and tills that can close the day"; }
    bool canAdd() const { return m_draft.billers.size() < 20; }
    const QList<Biller> &all() const { return m_draft.billers; }
    void put(const Biller &biller);          // a new one, or in place of what it was
    void take(const QString &key);

protected:
    JsonObject changes() const override;
    bool maySave() override;
    void tellSaved() override;
    void tellUnchanged() override {}
};

// One biller, for the sheet of that form; what is saved there waits for the whole form to be saved.
struct BillerDraft {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString pin MEMBER pin FINAL)
    Q_PROPERTY(QString again MEMBER again FINAL)
    Q_PROPERTY(int from MEMBER from FINAL)               // minutes after midnight; −1: not set
    Q_PROPERTY(int to MEMBER to FINAL)
public:
    QString name, pin, again;
    int from = -1, to = -1;
    bool operator==(const BillerDraft &) const = default;
};

class BillerForm : public FormOf<BillerDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(DaySettingsForm *settings MEMBER m_settings FINAL)
    Q_PROPERTY(QString key MEMBER m_key FINAL)           // empty: a new one
    Q_PROPERTY(QString fromText READ fromText NOTIFY changed FINAL)
    Q_PROPERTY(QString toText READ toText NOTIFY changed FINAL)
public:
    using FormOf::FormOf;
    QString fromText() const { return m_draft.from < 0 ? QString() : minutesText(m_draft.from); }
    QString toText() const { return m_draft.to < 0 ? QString() : minutesText(m_draft.to); }

protected:
    void start() override;
    Errors check() const override;
    Task<QVariant> store(BillerDraft draft) override;
    Confirmation removal() const override;
    Task<> erase() override;

private:
    DaySettingsForm *m_settings = nullptr;
    QString m_key;
};
