/*
 * Lists the ids of the weapons as strings under Keys, in alphabetical order, so that variants such
 * as Defender_M5_brass stand right behind the weapon whose name they extend.
 */
#pragma once

#include "game/data/ids/Catalogue.h"

namespace keepfront {

// What buildings and troops carry.
struct WeaponsType {
    // The ids stand here as bare words, so they hold only letters, digits and underscores. Their
    // exact spelling counts when strings are compared: Cruiser_canon and Durendal_blessed_canon
    // have one n in the middle, Durendal_cannon and Kladen_cannon two.
    CATALOGUE(std::string, Keys, AssaultTeam_Launcher, Avenger_rack, Barrage_LMG, C2_mine_launcher,
              C2_mine_launcher_area_denial, Cruiser_canon, Defender_M5, Defender_M5_brass, Dual_Barrage_LMG,
              Dual_Durendal_cannon, Dual_Peacemaker_M3_pistol, Durendal_blessed_canon, Durendal_cannon,
              Electric_arc_generator, Eminus_M4, Eminus_M4_F1, Eminus_M4_modified, F1H10CB01_Launcher,
              Frag_launcher, Gravity_well, Heavy_flamer, Heavy_vencedor, Kladen_cannon, Kladen_cannon_brass,
              Light_mortar_B2, Mace, Medium_mortar_B3, Missile_launcher_GlorySeeker, Missile_launcher_Python,
              Multi_pulse, Omega_emitter, Omega_emitter_dual, Pistol_flamer, Protector_M2, Pulse_cannon,
              Pulse_rifle, Quad_Barrage_LMG, Rampart_silo, Rampart_silo3A, Rampart_silo3B, Reaper_cannon,
              Reaper_cannon_brass, Retribution_rack, Sanction_cannon_B5, Sanction_cannon_B5_brass,
              Sanction_cannon_B5_flak, Shotgun_AS4, Slovek_howitzer, StormRifle_M8, Super_Heavy_Pulse_cannon,
              Super_Heavy_Pulse_cannon_experimental, T8_Bomber, Vencedor_MK2, Vencedor_Pistol, Warwolf_GM8,
              Xenoprognosis_decelaration_field, Xenoprognosis_modular_core)
};

}  // namespace keepfront
