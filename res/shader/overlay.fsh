precision mediump float;
varying vec2 v_uv;
varying vec4 v_color;
uniform sampler2D u_texture;
void main() {
    vec4 c = texture2D(u_texture, v_uv) * v_color;
    gl_FragColor = vec4(min(c.rgb * 1.35 + 0.12 * c.a, vec3(c.a)), c.a);
}
