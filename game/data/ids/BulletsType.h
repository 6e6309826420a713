/*
 * Lists the ids of the bullets, each both a string constant and an entry of `Keys`.
 */
#pragma once

#include "game/data/ids/Catalogue.h"

namespace keepfront {

// What weapons fire.
struct BulletsType {
    // The spelling is the id itself: C2_mine is "C2_mine", so renaming an entry also changes the
    // string by which its content is addressed. An entry put in between moves those behind it:
    // Avenger_missile, now at index 1 of `Keys`, would go to 2. The list is not in byte order, as
    // GlorySeeker_missile stands before GM8_bomb, so it does not suit a sorted merge or a binary
    // search with plain string comparison.
    CATALOGUE(std::string, Keys, AssaultTeam_bullet, Avenger_missile, Barrage_slug, C2_mine,
              Cruiser_canon_charge, Defender_M5_slug, Defender_M5_slug_brass, Dual_Barrage_slug,
              Dual_Peacemaker_M3_slug, Durendal_blessed_shell, Durendal_shell, Electric_arc, Eminus_M4_F1,
              Eminus_M4_modified_slug, Eminus_M4_slug, F1H10CB01_bullet, Frag_launcher_grenade,
              GlorySeeker_missile, GM8_bomb, Gravity_effect, Heavy_flamer_flame, Heavy_vencedor_slug,
              Kladen_shell, Kladen_shell_brass, Light_mortar_B2_bomb, Mace_blow, Medium_mortar_B3_bomb,
              Multi_pulse_charge, Omega_laser, Omega_laser_dual, Pistol_flamer_flame, Protector_M2_slug,
              Pulse_charge, Pulse_rifle_charge, Python_missile, Quad_Barrage_slug, Rampart_missile,
              Rampart_missile3A, Rampart_missile3B, Reaper_shell, Reaper_shell_brass, Retribution_missile,
              Sanction_cannon_B5_bomb, Sanction_cannon_B5_bomb_brass, Sanction_cannon_B5_bomb_flak,
              Shotgun_AS4_slug, Slovek_bomb, StormRifle_M8_slug, SuperHeavyPulse_charge,
              SuperHeavyPulse_charge_experimental, T8_bomb, Vencedor_MK2_slug, Vencedor_pistol_slug,
              Xenoprognosis_deceleration_field_wave, Xenoprognosis_modular_core_wave)
};

}  // namespace keepfront
