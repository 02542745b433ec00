CREATE TABLE SudokuGame (id INTEGER PRIMARY KEY, type, seasonId, levelId, complexity, state, time, lastPlayed,
  hintsLeft, cells, solution, dcDate, attempt, mistakesLimit, mistakesCount, mistakesCountAll, score, hintsEnded,
  hintsZero, erases, undoes, notesFilled, pencilOn, pencilOff, scoreTime);
INSERT INTO SudokuGame (levelId, complexity, state, dcDate, seasonId) VALUES
  (1, 'EASY', 'COMPLETED', NULL, 0), (2, 'EASY', 'COMPLETED', '01-03-2026', 0), (3, 'EASY', 'COMPLETED', NULL, 77),
  (4, 'HARD', 'PAUSED', NULL, 0), (5, 'HARD', 'PAUSED', '02-03-2026', 0);
UPDATE SudokuGame SET type = 'classic', time = 61500, lastPlayed = 1770000000000, score = 100, mistakesLimit = 1,
  cells = '003456789456789123789123456234567891567891234891234567345678912678912345912345678',
  solution = '123456789456789123789123456234567891567891234891234567345678912678912345912345678';
CREATE TABLE SeasonMedal (date, seasonId, medal);
INSERT INTO SeasonMedal VALUES ('05.01.2021', 1000000, 'GOLD');
