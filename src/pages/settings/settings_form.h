#pragma once
// A page that edits a restaurant's settings. It stays open, and shows what is stored unless something was typed. Saving writes
// only what differs from how it was opened or last saved: what others have changed meanwhile stays.
#include "pages/forms/record_form.h"

class SettingsForm : public RecordForm {
    Q_OBJECT
    Q_PROPERTY(bool closes MEMBER m_closes FINAL)    // the page, once it has nothing to save
public:
    using RecordForm::RecordForm;

protected:
    void start() override { reopen(); }
    void fetch() override { reopen(); }
    void reopen();
    virtual void read() = 0;                         // from m_restaurant into the draft
    virtual JsonObject changes() const = 0;          // a patch of the settings; empty: none
    virtual Task<> storePatch(JsonObject patch);     // its coroutine must not need the page after a wait
    virtual void tellSaved() = 0;
    virtual void tellUnchanged() { tellSaved(); }

    virtual bool mayChange() const { return may("settings", "change these settings"); }      // or says who can
    bool maySave() override;
    void stored(const QVariant &patch) override;
    Task<QVariant> storeChanges();

    // Without what a form fills in by itself: both patches have that of what was never set.
    static JsonObject newIn(JsonObject patch, const JsonObject &patchAtOpening);

    Restaurant m_restaurant = {};                    // as it was opened or last saved

private:
    bool m_closes = false;
};

template <class Draft>
class SettingsOf : public FormOf<Draft, SettingsForm> {
public:
    using FormOf<Draft, SettingsForm>::FormOf;

protected:
    void read() override { this->open(Draft::of(this->m_restaurant)); }
    [[clang::coro_wrapper]] Task<QVariant> store(Draft) final { return this->storeChanges(); }
};
