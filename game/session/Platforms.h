#pragma once

/// The store that a build pays through. `VipDailyOnly` marks the products that every store offers.
enum class Platforms { None, iOS, GooglePlay, Hami, Tstore, UC, TWM, Tessel, TesseliOS, KRiOS, OneStore, VipDailyOnly };
