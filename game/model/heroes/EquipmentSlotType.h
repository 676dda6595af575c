#pragma once

/// What a slot for a piece of equipment shows. Its widget knows it as `UIEquipment::EType`.
enum class EquipmentSlotType { eNormal, eNoItem, eHasItem, eLevelLimit, eCombineLevelLimit, eCombine, eEmpty, eHide };
