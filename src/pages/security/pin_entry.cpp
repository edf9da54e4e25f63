/*
 * Takes a PIN digit by digit and emits opened when it is right or missed when a wrong one is
 * counted. With a known length the last digit submits it. Otherwise four and five digits are tried
 * quietly, and the sixth submits. A quiet miss is held back, since more digits may follow, and is
 * counted when the person deletes, clears or leaves. Counted misses can bring a wait, during which
 * m_waitEnds blocks typing and a timer renews the message.
 */
#include "pages/security/pin_entry.h"
#include "core/widgets/qml_type.h"
#include "features/security/security_repository.h"

PinEntry::~PinEntry()
{
    // The lambda captures nothing and gets the repository as a parameter, which the coroutine
    // keeps for itself after this object is gone.
    if (!m_quietMiss.isEmpty())              // closing and opening again would give endless tries
        ::launch("wrong PIN", [](std::shared_ptr<SecurityRepository> security) -> Task<> { co_await security->recordWrongPin(); }(m_security));
}

void PinEntry::start()
{
    m_security = providers().get<SecurityRepository>();
    m_second.setInterval(1000);
    m_second.callOnTimeout([this] {
        if (providers().get<RunningClock>()->milliseconds() >= m_waitEnds) {
            m_second.stop();
            m_waitEnds = 0;
            m_error.clear();
        }
        emit changed();
    });
    launch(load(this));
}

Task<> PinEntry::load(QPointer<PinEntry> self)
{
    const auto security = self->m_security;
    const auto length = co_await security->pinLength();
    const qint64 left = co_await security->waitLeft();
    if (!self)
        co_return;
    self->m_length = length;
    if (left > 0)
        self->wait(left);
    emit self->changed();
}

int PinEntry::dots() const
{
    // While the length is unknown, four dots show, and more as more digits are typed.
    return m_length.value_or(std::max(4, typed()));
}

QString PinEntry::message() const
{
    if (!isWaiting())
        return m_error;
    // Rounded up to whole seconds, and at least one, so that 0s never shows: 61001 ms left become
    // 62 s, shown as 1:02.
    const qint64 left = std::max(1LL, (m_waitEnds - providers().get<RunningClock>()->milliseconds() + 999) / 1000);
    const QString time = left < 60 ? QString::number(left) + 's' : QStringLiteral("%1:%2").arg(left / 60).arg(left % 60, 2, 10, QChar('0'));
    return "Too many wrong PINs. Try again in " + time + '.';
}

void PinEntry::type(const QString &digit)
{
    if (m_busy || isWaiting() || m_isOpen || m_digits.size() == 6)
        return;
    m_digits += digit;
    m_error.clear();
    // One more digit makes the miss the beginning of a longer PIN, so it is not counted.
    m_quietMiss.clear();
    emit changed();
    if (m_digits.size() >= m_length.value_or(6))
        submit();
    else if (!m_length && m_digits.size() >= 4)
        launch(tryQuietly(this, m_digits));
}

Task<> PinEntry::tryQuietly(QPointer<PinEntry> self, QString digits)
{
    const bool isRight = co_await self->m_security->matchesQuietly(digits);
    // The digits may have changed during the check, and an answer about the old ones no longer
    // matters.
    if (!self || self->m_digits != digits)
        co_return;
    if (isRight)
        self->open();
    else if (!self->m_busy)
        self->m_quietMiss = digits;
}

void PinEntry::giveUpMiss()
{
    // Emptied in the same step as it is read, so one miss is not counted twice.
    if (!std::exchange(m_quietMiss, {}).isEmpty())
        launch(countMiss(this));
}

Task<> PinEntry::countMiss(QPointer<PinEntry> self)
{
    const PinCheck check = co_await self->m_security->recordWrongPin();
    // The digits stay, because the person is still correcting them, unless a wait follows and
    // clears them.
    if (self)
        self->showWrong(check, true);
}

void PinEntry::backspace()
{
    if (m_digits.isEmpty() || m_busy)
        return;
    giveUpMiss();
    m_digits.chop(1);
    emit changed();
}

void PinEntry::clear()
{
    if (m_busy)
        return;
    giveUpMiss();
    m_digits.clear();
    emit changed();
}

void PinEntry::submit()
{
    if (!m_busy && !isWaiting() && !m_isOpen && m_digits.size() >= 4)
        launch(verify(this, m_digits));
}

Task<> PinEntry::verify(QPointer<PinEntry> self, QString digits)
{
    self->m_busy = true;
    self->m_quietMiss.clear();
    // Lifts m_busy on each way out, also when the check throws; otherwise no further digit would
    // be accepted.
    const auto done = qScopeGuard([self] {
        if (self)
            self->m_busy = false;
    });
    const PinCheck check = co_await self->m_security->verifyPin(digits);
    if (!self)
        co_return;
    switch (check.result) {
    case PinCheck::Right: self->open(); break;
    case PinCheck::Wrong: self->showWrong(check, false); break;
    case PinCheck::Wait: self->wait(check.wait); break;
    }
}

void PinEntry::open()
{
    // A quiet check and a full one may both find the PIN right, but opened is emitted once.
    if (std::exchange(m_isOpen, true))
        return;
    emit changed();
    emit opened();
}

void PinEntry::showWrong(const PinCheck &check, bool keepsDigits)
{
    ++m_misses;
    if (!keepsDigits)
        m_digits.clear();
    m_error = QStringLiteral("Wrong PIN. Try again.");
    // The number of tries is told from three down; with more left, the plain text stands.
    if (check.triesLeft >= 1 && check.triesLeft <= 3)
        m_error = QStringLiteral("Wrong PIN. %1 %2 left before a wait.").arg(check.triesLeft).arg(check.triesLeft == 1 ? "try" : "tries");
    if (check.wait > 0)
        wait(check.wait);
    emit changed();
    emit missed();
}

void PinEntry::wait(qint64 milliseconds)
{
    m_misses = std::max(m_misses, 3);        // a wait follows several, perhaps before a restart
    m_waitEnds = providers().get<RunningClock>()->milliseconds() + milliseconds;
    m_digits.clear();
    m_second.start();
    emit changed();
}

TILLORA_QML_TYPE("Tillora.Pages", PinEntry)
#include "moc_pin_entry.cpp"
