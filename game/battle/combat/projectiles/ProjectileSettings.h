#pragma once
#include "game/data/bsc/BscData.h"

/// How one tick of a projectile picks its targets.
enum class ProjectileHitType {
    SINGLE_HIT,       ///< the nearest in its area
    SINGLE_HIT_RANGE, ///< all in its area, once it touches somebody
    MULTI_HIT,        ///< all in its area
    TIME_BOMB_RANGE   ///< the same, and it explodes even when nobody is there
};

/// What the numbered parameters of a fly-item event mean to a projectile. The rest describe its hits, as for a blow.
class ProjectileSettings {
public:
    /// The values of `flight` that have a name. Below them it flies straight on; above, after the target it was given.
    enum Flight { MovedByClip, FollowsNearest, FollowsRandom };

    explicit ProjectileSettings(const BscFrameData& event) : event(event) {}

    int skillID() const { return event.IP7; }

    float firstTickSeconds() const { return event.FP1; }
    float tickSeconds() const { return event.FP2; }
    float lifeSeconds() const { return event.FP3; }

    /// Its area is as a blow's, but in world units.
    int rangeType() const { return event.IP1; }
    float angleOrWidth() const { return event.FP4; }
    float radiusOrHeight() const { return event.FP5; }
    float areaLead() const { return event.FP10; }
    ProjectileHitType hitType() const { return static_cast<ProjectileHitType>(event.IP6); }
    /// It ends after this many hits; never with 0.
    int hitLimit() const { return event.IP8; }
    /// Before it may hit the same target again. One that catches uses the parameter for how long it holds.
    float rehitSeconds() const { return event.IP2 == catchingReaction ? 0 : event.FP8; }

    int flight() const { return event.IP9; }
    float speed() const { return event.FP6; }
    /// Its turn at the first tick; it draws one when the event says 999.
    float DrawTurnDegrees() const { return event.FP7 == anyTurn ? Random::shared().range(0.f, 359.9f) : event.FP7; }
    bool steersGradually() const { return event.IP14 != 0; }
    bool stopsAtWalls() const { return event.IP16 == 1; }

    /// Its effect fades at the end, and doesn't vanish at once.
    bool fadesOut() const { return event.IP13 != 0; }
    const std::string& wallEffect() const { return event.SP1; }
    const std::string& wallSound() const { return event.SP3; }
    const std::string& explosionEffect() const { return event.SP4; }
    const std::string& explosionSound() const { return event.SP5; }

private:
    static constexpr int catchingReaction = 4;
    static constexpr float anyTurn = 999;

    const BscFrameData& event;
};
