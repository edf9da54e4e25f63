/*
 * Carries out the saving and deleting that forms share. save() checks the draft and run() stores
 * it; remove() has runRemoval() ask first and then erase. Both coroutines hold the form by
 * QPointer, because it can go during a wait, and both use m_saving, so that a save and a deletion
 * don't overlap.
 */
#include "pages/forms/record_form.h"

void RecordForm::set(const QString &field, const QVariant &value)
{
    if (!write(field, value))
        qWarning("No field %s takes this value", qPrintable(field));
    m_errors.remove(field);
    update();                // also when nothing has changed: the control then drops what doesn't belong in it
}

void RecordForm::complain(const QString &field, const QString &complaint)
{
    if (complaint.isEmpty())
        m_errors.remove(field);
    else
        m_errors.insert(field, complaint);
    emit changed();
}

void RecordForm::save()
{
    if (m_saving || !maySave())
        return;
    const Errors wrong = check();
    m_errors.clear();
    // The map sorts by field name and keeps the last complaint of a field, so the first one in
    // form order is taken from the list.
    for (const auto &[field, complaint] : wrong)
        m_errors.insert(field, complaint);
    emit changed();
    if (wrong.isEmpty())
        launch(run(this));
    else
        emit complained(wrong.first().first);
}

Task<> RecordForm::run(QPointer<RecordForm> form)
{
    const auto busy = during(form, &RecordForm::m_saving);
    const QVariant result = co_await form->storeDraft();
    // An invalid result means nothing was stored: the draft stays unsaved and the form open.
    if (!form || !result.isValid())
        co_return;
    // Comes before stored(), which by default emits finished(), so listeners no longer see the
    // stored draft as unsaved.
    form->markSaved();
    form->stored(result);
}

void RecordForm::remove()
{
    if (!m_saving && mayRemove())
        launch(runRemoval(this));
}

Task<> RecordForm::runRemoval(QPointer<RecordForm> form)
{
    Confirmation question = form->removal();
    question.interrupts = true;
    // A save may have begun while the question was open, so m_saving is looked at once more.
    if (!co_await askToConfirm(form, question) || !form || form->m_saving)
        co_return;
    const auto busy = during(form, &RecordForm::m_saving);
    co_await form->erase();
    if (form)
        emit form->finished({});
}

#include "moc_record_form.cpp"
