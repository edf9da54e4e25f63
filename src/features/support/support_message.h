#pragma once
// What the support team needs to know, written before the person adds their problem.
#include "core/chat_link.h"
#include "core/env.h"
#include "features/auth/session_controller.h"

struct SupportMessage {
    QString subject, text;
};
using SupportDetails = QList<std::pair<QString, QString>>;
SupportMessage supportMessage(const QString &topic, const std::optional<SessionState> &session, const SupportDetails &details = {});

// The links that open a chat or a mail with it.
QUrl supportChat(const Env &env, const SupportMessage &message);
QUrl supportMail(const Env &env, const SupportMessage &message);

struct Policy {
    QString title;
    QUrl page;
};
QList<Policy> policies(const Env &env);
