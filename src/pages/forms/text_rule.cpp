/*
 * Cleans what is typed or pasted instead of refusing it, so the answer is always Acceptable.
 */
#include "pages/forms/text_rule.h"
#include "core/widgets/qml_type.h"
#include <QRegularExpression>

QValidator::State TextRule::validate(QString &text, int &cursor) const
{
    // Needs the text before it is cleaned. With digits only, "1a2" and the cursor at 2 give 1.
    cursor = int(kept(text.left(cursor)).size());
    text = kept(text);
    return Acceptable;
}

QString TextRule::kept(QString text) const
{
    // Comes before the filter, so "a" survives "A-Z" as "A".
    if (m_capitals)
        text = text.toUpper();
    if (!m_characters.isEmpty())
        text.remove(QRegularExpression("[^" + m_characters + "]"));
    return text.left(m_most);
}

TILLORA_QML_TYPE("Tillora.Pages", TextRule)
#include "moc_text_rule.cpp"
