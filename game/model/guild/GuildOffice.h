#pragma once
#include "game/foundation/Completion.h"
#include "game/model/guild/Guild.h"

/// What the leader and the officers do. The server checks the post every time, and a player who has lost it is told.
namespace GuildOffice {

using ApplicantsHandler = Callback<void(const List<GuildMember>& applicants)>;
enum class Verdict { accept, refuse };

void FetchApplicants(const ApplicantsHandler& onFetched, const Completion& done);
/// `onChanged` gets the `applicants` who still wait, also after a refusal that has struck one off.
void AnswerApplicant(std::int64_t accountID, Verdict verdict, const List<GuildMember>& applicants,
                     const ApplicantsHandler& onChanged, const Completion& done);
void RefuseAllApplicants(const Completion& done);

void Kick(std::int64_t accountID, const Completion& done);
/// Makes a member an officer, or an officer a member.
void SetPost(std::int64_t accountID, int post, const Completion& done);
void HandOver(std::int64_t accountID, const Completion& done);

/// Changes the settings that differ from those `before` the editing. Another officer may have changed the rest since.
void UpdateSetting(const Guild& before, const Ref<Guild>& edited, const Completion& done);
/// Pays with the guild's stamina, and adds it to `GuildManager::GuildIconList`.
void BuyIcon(GuildIconUse wanted, const Completion& done);
/// Starts the guild's inspiration for gems, or lengthens the running one.
void Inspire(const Completion& done);

} // namespace GuildOffice
