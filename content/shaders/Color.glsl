// From light to picture.

vec3 Linear(vec3 sRGB) { return pow(sRGB, vec3(2.2)); }

vec3 Screen(vec3 linear) { return pow(linear, vec3(1.0 / 2.2)); }

vec3 ToneCurve(vec3 x) { return (x * (2.2 * x + 0.10)) / (x * (2.1 * x + 0.95) + 0.16); }

// The last step of everything that is lit. `at` runs from 0 to 1 across the screen.
vec3 Picture(vec3 light, vec2 at) {
    vec2 off = at - 0.5;
    float corners = 1.0 - 0.51 * dot(off, off);
    vec3 color = min(ToneCurve(light * (0.95 * corners)), 1.0);
    float grey = dot(color, vec3(0.2126, 0.7152, 0.0722));
    return Screen(max(mix(vec3(grey), color, 1.10), 0.0));
}
