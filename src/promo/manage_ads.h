#pragma once

// The game's side of the advert service.
class ManageAds {
 public:
  // Asks for a banner, and answers whether one is shown. Banners are switched off in this game.
  static bool LoadBanner(bool /*isAutoCloseBanner*/, int /*lunbo*/) { return false; }
};
