/*
 * Expands a macro over a list by leaving each next step unfinished and scanning the text again
 * until none is left.
 */
#pragma once

// REPEAT(macro, a, b, c) is macro(a) macro(b) macro(c), for up to some 300 items.

#define REPEAT(macro, ...) __VA_OPT__(REPEAT_SCAN(REPEAT_STEP(macro, __VA_ARGS__)))
// REPEAT_NONE supplies the parentheses too late for REPEAT_NEXT to expand in the same scan;
// otherwise REPEAT_STEP would meet itself and stop.
#define REPEAT_STEP(macro, first, ...) macro(first) __VA_OPT__(REPEAT_NEXT REPEAT_NONE(macro, __VA_ARGS__))
#define REPEAT_NEXT() REPEAT_STEP
#define REPEAT_NONE ()

// Four levels of four make 256 innermost scans, and the outer levels add their own.
#define REPEAT_SCAN(...) REPEAT_SCAN3(REPEAT_SCAN3(REPEAT_SCAN3(REPEAT_SCAN3(__VA_ARGS__))))
#define REPEAT_SCAN3(...) REPEAT_SCAN2(REPEAT_SCAN2(REPEAT_SCAN2(REPEAT_SCAN2(__VA_ARGS__))))
#define REPEAT_SCAN2(...) REPEAT_SCAN1(REPEAT_SCAN1(REPEAT_SCAN1(REPEAT_SCAN1(__VA_ARGS__))))
#define REPEAT_SCAN1(...) REPEAT_SCAN0(REPEAT_SCAN0(REPEAT_SCAN0(REPEAT_SCAN0(__VA_ARGS__))))
#define REPEAT_SCAN0(...) __VA_ARGS__
