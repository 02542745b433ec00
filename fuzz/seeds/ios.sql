CREATE TABLE settings (name, value);
INSERT INTO settings VALUES ('playing_level', 1), ('difficulty', 40), ('score', 55), ('tips_counter', 2),
  ('game_over_mistakes', 1), ('bTimer', 0), ('active_color_theme', 1), ('level_attempt', 2),
  ('simple_levels_wins_easy', 3), ('trends_mistakeless_games', 4), ('trend_last_dc', 'day_streak');
CREATE TABLE sessions (tl, type, id);
INSERT INTO sessions VALUES (1600000000, 0, 1);
CREATE TABLE completed (id INTEGER PRIMARY KEY, tl, difficulty, lid, gametime, mistakes, hints_used, statistics,
  type, score);
INSERT INTO completed VALUES (1, 1770000000, 20, 11, 300, 1, 0, 1, 0, 900), (2, 1770000000, 20, 21, 300, 0, 1, 1, 1, 800);
CREATE TABLE started (id INTEGER PRIMARY KEY, tl, difficulty, lid, type, statistics);
INSERT INTO started VALUES (1, 1770000000, 20, 11, 0, 1), (2, 1770000000, 20, 12, 0, 1);
CREATE TABLE streaks (id INTEGER PRIMARY KEY, streak, tl, gameType, difficulty, statistics);
INSERT INTO streaks VALUES (1, 1, 1770000000, 0, 20, 1);
CREATE TABLE dc_levels (year, month, day, lid, difficulty, percentage);
INSERT INTO dc_levels VALUES (2026, 3, 1, 21, 20, 100), (2026, 3, 2, 1, 40, 50);
CREATE TABLE dc_months (year, month, days, data);
INSERT INTO dc_months VALUES (2026, 3, 31, '100'), (2025, 12, 31, '');
CREATE TABLE seasonal_settings (name, value);
INSERT INTO seasonal_settings VALUES ('season_id', 1), ('state', 2), ('level_id', 3);
CREATE TABLE seasonal_awards (season_id, theme, type, tl);
INSERT INTO seasonal_awards VALUES (4, 'japan', 1, 1600000000);
