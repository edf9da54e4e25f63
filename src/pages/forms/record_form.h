#pragma once
// A form of one record or of settings: what is typed is a draft, complaints go when their field is typed in, saving runs once at
// a time, and deleting asks first. The draft is a struct with Q_PROPERTYs, which the screens read as `draft` and change by set().
//
//     class SupplierForm : public FormOf<SupplierDraft> {
//         …
//         Errors check() const override;                        // {{"name", "Enter a name"}}
//         Task<QVariant> store(SupplierDraft draft) override;   // what the form answers with
//     };
//
// A page that is done closes with finished(); settings stay open and show what was saved.
#include "pages/dialogs/dialogs.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>

class RecordForm : public RestaurantPage {
    Q_OBJECT
    Q_PROPERTY(QVariant draft READ draft NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap errors MEMBER m_errors NOTIFY changed FINAL)     // by field: what to say below it
    Q_PROPERTY(bool unsaved READ isUnsaved NOTIFY changed FINAL)            // something typed would be lost
    Q_PROPERTY(bool saving MEMBER m_saving NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    virtual QVariant draft() const = 0;
    virtual bool isUnsaved() const = 0;
    QString unsavedWork() const final { return isUnsaved() ? QStringLiteral("What you typed into a form is not saved yet.") : QString(); }
    Q_INVOKABLE void set(const QString &field, const QVariant &value);
    Q_INVOKABLE void save();
    Q_INVOKABLE void remove();

signals:
    void complained(const QString &field);                                  // the first that is wrong: bring it into sight
    void finished(const QVariant &result);                                  // stored or deleted

protected:
    using Errors = QList<std::pair<QString, QString>>;                      // field and complaint, from the top of the form on
    virtual bool write(const QString &field, const QVariant &value) = 0;
    virtual bool maySave() { return true; }                                 // or says why nothing is saved now
    virtual Errors check() const { return {}; }
    virtual Task<QVariant> storeDraft() = 0;                                // nothing: the person thought better of it
    void complain(const QString &field, const QString &complaint = {});     // while it is typed; nothing takes a complaint back
    virtual bool mayRemove() { return true; }                               // or says why it can't be deleted
    virtual Confirmation removal() const { return {}; }                     // the question before a record is deleted
    virtual Task<> erase() { co_return; }
    virtual void stored(const QVariant &result) { emit finished(result); }
    virtual void markSaved() = 0;                                           // the draft as it is now is what was saved

private:
    static Task<> run(QPointer<RecordForm> form);
    static Task<> runRemoval(QPointer<RecordForm> form);

    QVariantMap m_errors;
    bool m_saving = false;
};

template <class Draft, class Base = RecordForm>
class FormOf : public Base {
public:
    using Base::Base;
    QVariant draft() const final { return QVariant::fromValue(m_draft); }
    bool isUnsaved() const override { return m_draft != m_opened; }

protected:
    // Shows what is stored now, unless something was typed.
    void open(Draft draft)
    {
        if (isUnsaved())
            return;
        m_draft = m_opened = std::move(draft);
        emit this->changed();
    }
    bool write(const QString &field, const QVariant &value) override
    {
        const QMetaObject &fields = Draft::staticMetaObject;
        return fields.property(fields.indexOfProperty(qPrintable(field))).writeOnGadget(&m_draft, value);
    }
    [[clang::coro_wrapper]] Task<QVariant> storeDraft() final
    {
        m_stored = m_draft;
        return store(m_draft);
    }
    void markSaved() final { m_opened = m_stored; }                         // what was typed meanwhile is still unsaved
    virtual Task<QVariant> store(Draft draft) = 0;                          // its coroutine must not need the page after a wait

    Draft m_draft = {}, m_opened = {};

private:
    Draft m_stored = {};
};
